/*
 * Holds the data that the parts of a creature share: what kind it is, its timers, its sounds, the
 * ground it likes and whom it follows. Methods of the classes built on it keep nearly nothing to
 * themselves; they leave results here for one another. So a ground check stores surfaceType, which
 * the footsteps read later, and a following step stores pos, by which other members see which spot
 * is taken. Many defaults carry meaning, for a value such as 1 or an empty list often chooses a
 * branch.
 */
#pragma once
#include "platform/Collider.h"
#include "platform/Component.h"

class Animator;
class AudioSource;
class Clip;
class EntityState;
class PointLight;
class Sprite;
class SpriteRenderer;
class Tilemap;
class TrailRenderer;

// What one creature, townsperson, pet or party member is, and what it is about to do.
class EntityControllerState : public Component {
    DESCRIBED(EntityControllerState)

    // Kind
    FIELD(bool, isMonster);
    FIELD(bool, isLivestock);
    FIELD(bool, isTownsfolk);
    FIELD(bool, zizavevareLocal);                   // of the towns whose people count for an achievement
    FIELD(bool, dizaruzLocal);
    FIELD(bool, isWanderer);
    FIELD(bool, isHero);
    FIELD(bool, dailyBehaviors);                    // has a day's schedule
    FIELD(bool, isFlying);
    // Without it the creature takes no presses at all, neither for talk nor for trade.
    FIELD(bool, interactable);
    FIELD(bool, noTalking);
    FIELD(bool, inWater);
    FIELD(bool, usesNL);                            // lies on the layer of night effects

    // Sleep, as parts of a day
    FIELD(bool, randomSleepTime);
    // On a day of 24 hours counted from midnight, 0.8 is 19:12 and the 0.35 for waking is 8:24.
    FIELD(float, sleepTime, 0.8f);
    FIELD(bool, randomWakeTime);
    FIELD(float, wakeTime, 0.35f);

    // Things drawn along behind it, one point of the trail further back for each index. Empty
    // handles are skipped.
    FIELD(List<Handle<class FollowBobController>>, followers, newList);
    FIELD(Ref<EntityState>, entityState);           // what is saved of it
    FIELD(Handle<class ShopController>, shopController);
    FIELD(Handle<Object>, curseObject);
    FIELD(Handle<PointLight>, enhanceLight);
    FIELD(float, lightZ);
    FIELD(float, hideValue);
    FIELD(float, hideMod);

    // What it may do when it has nothing to do
    FIELD(bool, idles, true);
    // While set, the small motion at rest stays off.
    FIELD(bool, transitioningToSleep);
    FIELD(bool, alwaysIdles);
    FIELD(bool, works, true);
    FIELD(bool, alwaysWorks);
    FIELD(bool, moves, true);
    // The last frame of the idle animation is held still instead of looping, and the sound stays
    // silent after the first loop.
    FIELD(bool, holdIdleEndFrame);
    FIELD(bool, holdWorkEndFrame);
    // "Idle", "Work" or "Taunt", as Begin was told.
    FIELD(std::string, lastAction);
    FIELD(bool, addToEntityList, true);
    FIELD(bool, hideWhenAlseep);
    FIELD(int, combatOverride);

    // Following
    FIELD(bool, followingPlayer);
    FIELD(float, followXTimer, 0.25f);
    FIELD(float, consecutiveTimeSlept);

    // Who and what belongs to it
    FIELD(Handle<class SceneController>, sceneController);
    FIELD(Handle<TrailRenderer>, trailRenderer);
    FIELD(Handle<class FindPathing>, findPaths);
    FIELD(Handle<class EntityShadow>, entityShadows);
    FIELD(Handle<class EntityStats>, entityStats);
    FIELD(Handle<AudioSource>, myAudioSource);
    FIELD(Ref<Clip>, audioClip);
    FIELD(Ref<class WandererController>, wandererController);
    FIELD(List<Vec3>, myPath, newList);
    FIELD(Handle<class CombatController>, combatController);
    FIELD(Handle<class DailyBehaviorController>, dbController);
    FIELD(Handle<class DayNightController>, dayNightController);
    FIELD(Handle<class GameVariables>, gameVariables);
    FIELD(Handle<Object>, bedSleeper);
    FIELD(Handle<Object>, topHalf);
    FIELD(int, currentAnimationNum);
    FIELD(Handle<Object>, thePlayer);
    FIELD(Handle<class PlayerController>, playerController);
    FIELD(Handle<class PartyController>, partyController);
    FIELD(Ref<class DialogueGraph>, myDialogue);
    FIELD(List<std::string>, wordsToAdd, newList);
    FIELD(int, dialogueSoundIndex);

    // Sounds
    FIELD(bool, makeFootsepSounds, true);
    FIELD(List<Ref<Clip>>, idleSounds, newList);
    FIELD(List<Ref<Clip>>, workSounds, newList);
    FIELD(List<Ref<Clip>>, awakenSounds, newList);
    // When empty, a flying creature uses the wing flaps common to all.
    FIELD(List<Ref<Clip>>, wingSounds, newList);
    // Seconds between the call for the sound and its start, as with the next two.
    FIELD(float, idleSoundDelay, 0.5f);
    FIELD(float, workSoundDelay, 0.5f);
    FIELD(float, awakenSoundDelay);
    // Exactly 1 counts as not set and is played at 0.25; other values are taken as they are.
    FIELD(float, wingVolume, 1);
    FIELD(float, audioVolume);
    // The last pick of PickAnother, shared by steps, wings and splashes, though their lists may
    // differ in length.
    FIELD(int, lastPlayIndex);

    // Moving
    FIELD(float, animalMoveSpeed);                  // units a second
    // Multiplied by moveDamper and by the haste to catch up. The product is held between 0.5 and
    // 5, so even 0 here leaves a slow walk.
    FIELD(float, followSpeed);
    FIELD(float, moveDamper);
    // The plain trail point of this member, even when it stands a little aside of it. The default
    // lies far off any point in use.
    FIELD(Vec2, chosenFollowSpot, Vec2{-10000, -10000});
    // Set once a spot aside has passed its tests and cleared when the leader walks, so each rest
    // gets a new spot.
    FIELD(bool, pickedRandomSpot);
    FIELD(float, pursuitMult);
    FIELD(float, distToTarget, 9999);
    FIELD(float, distanceVariance);                 // from so far away a step of the path counts as reached

    // The clock of its actions
    FIELD(bool, pickAction);
    FIELD(float, walkTime);
    FIELD(float, waitTime);
    FIELD(float, actionTime);
    // Compared for equality with the loops taken, which rise by 1. Keep it whole: 2.5 would never
    // be reached.
    FIELD(float, idleLoops, 1);
    FIELD(float, idleLoopsTaken, 1);
    FIELD(float, idleSpeed);
    FIELD(float, workLoops, 1);
    FIELD(float, workLoopsTaken, 1);
    FIELD(float, workSpeed);
    FIELD(float, walkAnimSpeed);
    FIELD(float, walkSpeed);
    // Tested for exactly 1, so 0.9 means no motion at rest.
    FIELD(float, alwaysIdling, 1);                  // 1: moves a little even at rest
    FIELD(float, idlingSpeed, 1);

    // Fleeing
    FIELD(bool, canFlee, true);
    FIELD(float, fleeBalance);                      // the leader makes it flee from nearer than this
    FIELD(float, destroyOnFlee);
    FIELD(float, canFly);

    FIELD(int, walkCounter);
    // Begin sets it 2 above actionCounter, and 100 more for an action of the daily schedule.
    FIELD(float, waitCounter);
    // Length given to the current action. Finishing the last loop cuts it down to 0.05.
    FIELD(float, actionCounter);
    FIELD(float, fearTimer);
    FIELD(float, fearLevel);
    FIELD(float, skillCheckTimer);
    FIELD(float, skillCheckLimit, 10000);
    FIELD(int, walkDistance);

    // Noticing the party
    FIELD(float, spotDistance, 5);
    FIELD(float, spotBoost);
    FIELD(bool, spottingUnblockable);
    // Ends one fade: Fade lowers it again as it reads it.
    FIELD(bool, interruptFade);
    FIELD(bool, taunted);

    // The way
    FIELD(int, actionOption);
    // While following, this is the goal and not the place reached. IsTaken compares it between
    // members.
    FIELD(Vec3, pos);                               // the step it is on
    FIELD(Handle<Animator>, anim);
    FIELD(int, animDelay);
    FIELD(Handle<SpriteRenderer>, mySpriteRenderer);
    FIELD(Handle<SpriteRenderer>, myShadowSpriteRenderer);
    FIELD(Vec3, lastPosition);
    FIELD(int, stuckTimer);
    FIELD(List<Vec2>, movementList, newList);
    FIELD(List<Vec2>, fleePositions, newList);
    FIELD(Vec2, chosenFleePosition);
    FIELD(Vec3, walkPosition);
    FIELD(Cell, currentLocation);
    FIELD(Layers, useMask);
    FIELD(Layers, monsterBlockMask);
    FIELD(int, animationNumber);
    FIELD(Vec2, clickPoint2DInt);
    FIELD(bool, currentlyMoving);
    FIELD(int, tempX);
    FIELD(int, tempY);
    FIELD(Cell, roundedStartingPos);
    FIELD(Vec3, originalPos);
    FIELD(Vec3, firstTestPos);
    FIELD(Vec3, secondTestPos);
    FIELD(int, moveTarget, -1);
    FIELD(Handle<Object>, lookTarget);
    FIELD(Handle<BoxCollider>, myCollider);
    // Shuts out presses and quest markers.
    FIELD(bool, inCombat);
    FIELD(bool, firstTimeRunning, true);

    // Giving and harvesting
    FIELD(Handle<Object>, mySKillsHolder);
    FIELD(Handle<class SkillsHolder>, skillsHolder);
    FIELD(Handle<Object>, givenItem);
    FIELD(Handle<class ItemHolder>, givenItemHolder);
    // One entry is enough to let the creature be given things; so is a harvestItem, or "Bucket" as
    // the harvestMethod.
    FIELD(List<std::string>, giveReactors, newList);
    FIELD(List<std::string>, recieveReactors, newList);
    FIELD(List<std::string>, giveReactions, newList);
    FIELD(std::string, harvestMethod, "Kill");
    FIELD(std::string, harvestItem);
    FIELD(Ref<Clip>, harvestSound);
    FIELD(List<Ref<Sprite>>, mySprites, newList);

    // Ground under its feet
    FIELD(List<Handle<Tilemap>>, avoidanceTilemaps, newList);
    FIELD(List<std::string>, avoidanceTiles, newList);
    FIELD(List<int>, avoidanceTolerance, newList);
    FIELD(List<std::string>, avoidanceTypes, newList);
    FIELD(List<std::string>, refusalTiles, newList);
    // Empty means that any ground will do, whereas an empty avoidanceTiles or refusalTiles means
    // that no ground is ruled out by name.
    FIELD(List<std::string>, adherenceTiles, newList);
    FIELD(List<std::string>, strengthTiles, newList);
    FIELD(List<std::string>, weaknessTiles, newList);
    FIELD(bool, avoidsGrit);
    FIELD(bool, avoidsPaths);
    FIELD(bool, refusePaths);
    FIELD(bool, refusesWater);
    FIELD(bool, avoidsWater);
    FIELD(bool, needsWater);
    // Name of a row in the table of surfaces, or "water", which has no row there.
    FIELD(std::string, surfaceType, "grass");
    FIELD(std::string, previousTileName);
    FIELD(Cell, testPosInt);
    FIELD(Cell, tilePosInt);

    // Water
    FIELD(bool, foundWater);
    FIELD(Handle<SpriteRenderer>, waterOverlay);
    FIELD(Vec3, waterPos);
    // Raised at each ground check and lowered when fadeStart has met fadeDestination.
    FIELD(bool, waterFading);
    FIELD(Color, waterAlpha);
    // The present opacity of the overlay on its way to fadeDestination, which is 1 in water and 0
    // on dry ground.
    FIELD(float, fadeStart);
    FIELD(float, fadeDestination);
    // Ripples wait until this is below 0; then it is set anew, shorter on dry ground than in
    // water.
    FIELD(float, rippleTimer, 0.25f);

    // Alerts
    FIELD(float, alertTimer);
    FIELD(Layers, moveMask);
    FIELD(Layers, moveMaskCombat);
    FIELD(Layers, attackMask);
    FIELD(Layers, waterMask);
    // Quest marker and topic marker share this one handle, so the old sign is destroyed before a
    // new one is made. It also lets a party member on the way answer a press.
    FIELD(Handle<Object>, actionAlert);             // the sign over its head
    FIELD(Handle<Object>, chatBubble);

    // Dealing with it
    FIELD(bool, activateInteractionTimer);
    FIELD(float, interactionTimer);
    FIELD(List<std::string>, uniqueWords, newList);
    FIELD(List<std::string>, unmetKeywords, newList);
    // Names of quests it can give. Those already among the party's quests no longer count for the
    // marker.
    FIELD(List<std::string>, questWords, newList);
    FIELD(bool, wordsChecked);
    FIELD(bool, questsChecked);
    FIELD(Handle<SpriteRenderer>, outlinerSpriteRenderer);
    FIELD(List<Handle<SpriteRenderer>>, extraOutliners, newList);

    FIELD(float, pursuitTimer);
    FIELD(float, spotTimeOutTimer);
    FIELD(bool, usingProxy);
    // Counts in sorting steps, of which 100 equal one unit of height: 100 draws it as if it stood
    // one unit lower.
    FIELD(int, eleveation);                         // lifts it above its neighbours in drawing
    FIELD(float, currentY, -1);
    FIELD(float, lastY, 1);
    FIELD(std::string, lastHit);                    // the last thing that blocked its view
    FIELD(Layers, unblockableMask);
    FIELD(Vec3, lastFailedMovePos1);
    FIELD(Vec3, lastFailedMovePos2);
    Routine fadeIE;

    EntityControllerState();

protected:
    class EntityController& Whole();                // the parts of a creature reach each other through it
    const class EntityController& Whole() const;
};
