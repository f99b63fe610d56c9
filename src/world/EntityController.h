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

// How one creature, townsperson, pet or party member behaves in a scene. Out of sight only townsfolk go on with their day.
class EntityController : public Component {
    DESCRIBED(EntityController)

    // ---- EntityController.cpp
    // What one creature, townsperson, pet or party member is, and what it is about to do.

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
    FIELD(bool, interactable);
    FIELD(bool, activateInteractionTimer);          // the interface's interactionMenu opens over it in a moment
    FIELD(float, interactionTimer);
    FIELD(bool, noTalking);
    FIELD(bool, inWater);

    // Sleep, as parts of a day
    FIELD(bool, randomSleepTime);
    FIELD(float, sleepTime, 0.8f);
    FIELD(bool, randomWakeTime);
    FIELD(float, wakeTime, 0.35f);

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
    FIELD(bool, transitioningToSleep);
    FIELD(bool, alwaysIdles);                       // its gesture never ends; alwaysIdling is how it breathes
    FIELD(bool, works, true);
    FIELD(bool, alwaysWorks);
    FIELD(bool, moves, true);
    FIELD(bool, sits);                              // whatever comes
    FIELD(bool, holdIdleEndFrame);
    FIELD(bool, holdWorkEndFrame);
    FIELD(std::string, lastAction);
    FIELD(bool, addToEntityList, true);
    FIELD(bool, hideWhenAlseep);
    FIELD(int, combatOverride);

    // Following
    FIELD(bool, followingPlayer);
    FIELD(float, followXTimer, 0.25f);

    // Who and what belongs to it
    FIELD(Handle<class SceneController>, sceneController);
    FIELD(Handle<TrailRenderer>, trailRenderer);
    NEEDED(Handle<class FindPathing>, findPaths);
    NEEDED(Handle<class EntityShadow>, entityShadows);
    NEEDED(Handle<class EntityStats>, entityStats);
    FIELD(Handle<AudioSource>, myAudioSource);
    FIELD(Ref<Clip>, audioClip);
    FIELD(Ref<class WandererController>, wandererController);
    FIELD(List<Vec3>, myPath, newList);
    NEEDED(Handle<class CombatController>, combatController);
    FIELD(Handle<class DailyBehaviorController>, dbController);
    FIELD(Handle<class DayNightController>, dayNightController);
    FIELD(Handle<class GameVariables>, gameVariables);
    FIELD(Handle<Object>, bedSleeper);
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
    FIELD(List<Ref<Clip>>, wingSounds, newList);
    FIELD(float, idleSoundDelay, 0.5f);
    FIELD(float, workSoundDelay, 0.5f);
    FIELD(float, awakenSoundDelay);
    FIELD(float, wingVolume, 1);
    FIELD(float, audioVolume);
    FIELD(int, lastPlayIndex);

    // Moving
    FIELD(float, animalMoveSpeed);                  // units a second
    FIELD(float, followSpeed);
    FIELD(float, moveDamper);
    FIELD(bool, pickedRandomSpot);
    FIELD(float, pursuitMult);
    FIELD(float, distToTarget, 9999);
    FIELD(float, distanceVariance);                 // from so far away a step of the path counts as reached

    // The clock of its actions
    FIELD(bool, pickAction);
    FIELD(float, waitTime);
    FIELD(float, idleLoops, 1);
    FIELD(float, idleLoopsTaken, 1);
    FIELD(float, idleSpeed);
    FIELD(float, workLoops, 1);
    FIELD(float, workLoopsTaken, 1);
    FIELD(float, workSpeed);
    FIELD(float, walkAnimSpeed);
    FIELD(float, walkSpeed);
    FIELD(float, alwaysIdling, 1);                  // 1: moves a little even at rest
    FIELD(float, idlingSpeed, 1);

    // Fleeing
    FIELD(bool, canFlee, true);
    FIELD(float, fleeBalance);                      // the leader makes it flee from nearer than this
    FIELD(float, destroyOnFlee);
    FIELD(float, canFly);

    FIELD(int, walkCounter);
    FIELD(float, waitCounter);
    FIELD(float, actionCounter);
    FIELD(float, fearTimer);
    FIELD(float, fearLevel);
    FIELD(int, walkDistance);

    // Noticing the party
    FIELD(float, spotDistance, 5);
    FIELD(float, spotBoost);
    FIELD(bool, spottingUnblockable);
    FIELD(bool, interruptFade);
    FIELD(bool, taunted);

    // The way
    FIELD(int, actionOption);
    FIELD(Vec3, pos);                               // the step it is on
    NEEDED(Handle<Animator>, anim);
    FIELD(int, animDelay);
    NEEDED(Handle<SpriteRenderer>, mySpriteRenderer);
    FIELD(Handle<SpriteRenderer>, myShadowSpriteRenderer);
    FIELD(Vec3, lastPosition);
    FIELD(List<Vec2>, movementList, newList);
    FIELD(List<Vec2>, fleePositions, newList);
    FIELD(Vec2, chosenFleePosition);
    FIELD(Vec3, walkPosition);
    FIELD(Layers, useMask);
    FIELD(int, animationNumber);
    FIELD(Vec2, clickPoint2DInt);
    FIELD(bool, currentlyMoving);
    FIELD(Vec3, originalPos);
    FIELD(Vec3, firstTestPos);
    FIELD(Vec3, secondTestPos);
    FIELD(int, moveTarget, -1);
    FIELD(Handle<Object>, lookTarget);
    NEEDED(Handle<BoxCollider>, myCollider);
    FIELD(bool, inCombat);

    // Giving and harvesting
    FIELD(Handle<class SkillsHolder>, skillsHolder);
    FIELD(Handle<class ItemHolder>, givenItemHolder);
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
    FIELD(List<std::string>, avoidanceTypes, newList);
    FIELD(List<std::string>, refusalTiles, newList);
    FIELD(List<std::string>, adherenceTiles, newList);
    FIELD(bool, avoidsGrit);
    FIELD(bool, avoidsPaths);
    FIELD(bool, refusePaths);
    FIELD(bool, refusesWater);
    FIELD(bool, avoidsWater);
    FIELD(bool, needsWater);
    FIELD(std::string, surfaceType, "grass");               // or dirt, grit, stone, wood, carpet, water

    // Water
    NEEDED(Handle<SpriteRenderer>, waterOverlay);
    FIELD(bool, waterFading);
    FIELD(Color, waterAlpha);
    FIELD(float, fadeStart);
    FIELD(float, fadeDestination);
    FIELD(float, rippleTimer, 0.25f);

    // Alerts
    FIELD(float, alertTimer);
    FIELD(Layers, moveMask);
    FIELD(Layers, attackMask);
    FIELD(Layers, waterMask);
    FIELD(Handle<Object>, actionAlert);             // the sign over its head
    FIELD(Handle<Object>, chatBubble);

    // Dealing with it
    FIELD(List<std::string>, unmetKeywords, newList);
    FIELD(List<std::string>, questWords, newList);
    FIELD(bool, wordsChecked);
    FIELD(bool, questsChecked);
    NEEDED(Handle<SpriteRenderer>, outlinerSpriteRenderer);
    FIELD(List<Handle<SpriteRenderer>>, extraOutliners, newList);

    FIELD(float, pursuitTimer);
    FIELD(float, spotTimeOutTimer);
    FIELD(int, eleveation);                         // lifts it above its neighbours in drawing
    FIELD(float, currentY, -1);
    FIELD(float, lastY, 1);
    FIELD(std::string, lastHit);                    // the last thing that blocked its view
    FIELD(Layers, unblockableMask);
    FIELD(Vec3, lastFailedMovePos1);
    FIELD(Vec3, lastFailedMovePos2);
    Routine fadeIE;

    EntityController();

    // ---- EntityLooks.cpp
    // How a creature is seen and heard: what it does while it stands about, its steps on every ground, its wading, its place among
    // others in the picture.
    // 
    // Its animations run in loops. Their clips call back: SetIdling or SetWorking where a loop begins, StopAnimation where it ends,
    // HaltAnimations on a last picture that may be held, PlayFootsteps and the other sounds where they belong.

    // ---- Standing about. As a part of its day it goes on much longer.
    void InitiateIdleAction(bool dailyAction);
    void InitiateWorkAction(bool dailyAction);
    void InitiateTauntAction(bool dailyAction);
    void ActivateConstantIdling();                  // small movements while it rests, if it has such
    void TurnOffAnimations();
    static void ShowWay(Animator& anim, Vec2 way);  // has its walk seen from the side, from behind or from the front

    void StopAnimation();
    void EndTaunt();
    void SetIdling();
    void SetWorking();
    void HaltAnimations();
    Routine IncreaseLoops(bool idle, bool work);
    Routine ResetAnimationsAfterHold();

    // ---- Sounds
    void PlayIdling();
    void PlayWorking();
    void PlayAwaken();
    void PlayFootsteps();
    Routine PlaySound(Ref<Clip> thisClip, float playVolume, float delayTime);               // from where it stands

    // ---- The ground
    std::string CheckTileType(Vec3 testPos) const;  // the sprite under that point, none for who flies
    bool IsInWaterAt(Vec3 testPos) const;
    void FeelGround(Vec3 place);                    // takes over what it means to walk there
    bool CheckAvoidanceTiles(Vec3 testPos) const;   // it would rather not go there
    bool CheckRefusalTiles(Vec3 testPos) const;     // it never goes there
    bool CheckAdherenceTiles(Vec3 testPos) const;       // it may go there: it keeps to some ground, or to none
    void MakeRipples();
    void FadeWater(float speed = 2, int above = 2);         // the water around its legs, so many places above its picture

    // ---- In the picture
    void CheckFlip(float pos1x, float pos2x);       // turns from the second toward the first
    void SetCharacterLayer();
    Routine Fade(float speed, float amountToFadeIn, float startingFade);

    // ---- EntityMoves.cpp
    // How a creature gets about: along a way over the tiles, a few steps anywhere, behind the leader, to the places of its day.
    // 
    // `movementList` holds a way from its goal, at 0, back to the first step; `walkCounter` is the next point of it, -1 after the last.
    bool GoToLocation(Vec3 goTohere);               // false: there is no way
    Routine MoveEntity(Vec3 moveDirection);         // wanders a little that way
    void TimelineMove(Vec2 clickPointFloat);        // as a scene's script wants it
    void StopMovement();

    // By its day's schedule
    Routine GoToDailyLocation();
    void CheckDailyPosition();
    void InitiateDailyAction();
    void GenerateSleeper(Vec3 XYZLoc, const std::string& bedColor, bool flipped);       // z: 1, or -1 for a bed the other way round

    void BeginMoveSpecialized(Vec3 goTohere, float delayTime, bool destroyIfFailed);
    Routine GoToLocationSpecailzed(Vec3 goTohere, float delayTime, bool destroyIfFailed);

    void FollowPlayer();                            // takes the leader's own way
    void FollowPlayerX();                           // as a pet does

    // ---- EntitySenses.cpp
    // What a creature notices and how it takes it: it sees the party and follows it, sleeps and wakes, is afraid, hides, turns to stone.

    // ---- Seeing
    bool SpotCheck(EntityController& spotTarget);                   // one try; true: it is noticed
    void CalulateHideValue(bool asPlayer);                          // how hard this one is to notice
    void AddInterestMarker(const std::string& markerName);          // over its head, in place of the last; the same again takes it away

    // ---- After the party
    Routine InitiatePursuitAttention(std::string markerName, bool ignoreLvl);       // those too weak think better of it
    void InitiatePursuit(Vec3 targetLoc, bool isPursuing);

    // ---- Sleep. Its clips call EndOFAwaken, EndOfGoToSleep and SleepAfterIdle.
    void WakeUp();
    void PutToSleep();
    void CheckForRandomSleepWake();
    Routine BecomeNoticedAfterAwake();
    Routine ToggleEnhanceLight(bool toggleValue, float waitTime);
    void EndOFAwaken();
    void EndOfGoToSleep();
    void SleepAfterIdle();

    // ---- Fear, hiding, stone
    Routine TemporaryFear(float fearToAdd, float timeToBeAfraid);
    void SetFleeLevels();                                           // from what distance on it runs away
    void ToggleStealth(bool playSound);
    void ToggleStealth2() { ToggleStealth(false); }
    bool CheckPetrifiedState();
    void SetDead(bool isDead);                                      // for all who ask: its state, its combatant and its animator
    void Die();                                                     // the statistics count heroes, and whoever had a duty in camp lays it down

    // ---- EntityFollowing.cpp
    // What a creature is to the party: a member on the leader's trail, a pet, somebody to talk to.
    void ActivateFollow();                          // one frame on the trail
    void MakePet();
    void SendMessageMe(const std::string& message); // runs its own operation of that name
    void ClearDeadCampRoles();

    void OnMouseDown() override;                    // talks or trades, when it is near
    void OnMouseUp() override;                      // or lets the leader walk there

    // What it has to say and to ask
    bool HasTalk() const;
    bool CheckForTakenQuests() const;
    int GetQuestNum() const;
    bool Trains() const;                            // at a post
    void ShowQuestMarker();
    void GenerateInterest();
    void CheckForNewWords();

    // ---- EntityController.cpp
    std::string Problem(const Object* bearer) const override;
    void Created() override;
    void Enabled() override;
    void Start() override;
    void Update() override;
    void AfterUpdate() override;
    void BecameVisible() override;
    void BecameInvisible() override;

    void ChooseAction();                            // to wander, to idle or to work
    void GenerateSpawnables();                      // who fights at its side

    // Nobody asks for these.
    FIELD(bool, usesNL);                            // lies on the layer of night effects
    FIELD(Cell, testPosInt);
    FIELD(bool, foundWater);
    FIELD(std::string, previousTileName);
    FIELD(float, consecutiveTimeSlept);
    FIELD(Handle<Object>, topHalf);
    FIELD(Vec2, chosenFollowSpot, Vec2{-10000, -10000});
    FIELD(float, walkTime);
    FIELD(float, actionTime);
    FIELD(float, skillCheckTimer);
    FIELD(float, skillCheckLimit, 10000);
    FIELD(int, stuckTimer);
    FIELD(Cell, currentLocation);
    FIELD(Layers, monsterBlockMask);
    FIELD(int, tempX);
    FIELD(int, tempY);
    FIELD(Cell, roundedStartingPos);
    FIELD(bool, firstTimeRunning, true);
    FIELD(Handle<Object>, mySKillsHolder);
    FIELD(Handle<Object>, givenItem);
    FIELD(List<int>, avoidanceTolerance, newList);
    FIELD(List<std::string>, strengthTiles, newList);
    FIELD(List<std::string>, weaknessTiles, newList);
    FIELD(Cell, tilePosInt);
    FIELD(Vec3, waterPos);
    FIELD(Layers, moveMaskCombat);
    FIELD(List<std::string>, uniqueWords, newList);
    void PlaySoundReg(const Ref<Clip>& thisClip, float playVolume, float delayTime);        // at once, everywhere

private:
    // ---- EntityLooks.cpp
    void Begin(const char* action, const char* flag, float loopSpeed, float loops, float more, bool dailyAction);
    void FinishLoops(float& taken, float loops, const char* flag, const char* loopFlag);
    void PlayActionSound(const char* flag, const List<Ref<Clip>>& sounds, float delay, bool isHeld);
    int PickAnother(int count);                     // than the one played last, if there is another
    void Wade(bool isWet);
    bool HasTileAt(Vec3 place, const List<std::string>& names) const;

    // ---- EntityMoves.cpp
    void TakeNextPoint();
    bool SetOut();                                  // on the way just found; false if it has no second point
    void FindWay(Vec3 from, Vec3 to, bool avoids);
    Vec3 RoundedPlace() const;
    void LeaveWall();
    void PlanStraightOrAround(Vec3 goal, bool avoids);

    // ---- EntityFollowing.cpp
    bool TakesPresses() const;
    void PutOff() const;
    bool TakesThings() const;
    void OpenExchange();
    void StepAlongTrail(int place);
    void MoveFollowers();

    // ---- EntityController.cpp
    void FindOwnParts();
    void FindHeroRecord();
    void LearnGround();
    void JoinScene();
    void RestoreSleep();
    Routine RestUnlessSeen();
    void RunClocks();
    bool WalkWandererPath();                        // false: it left the scene
    void Act();
    void WalkOrRest();
    void Rest();
    bool StaysOutOfLists() const;
};
