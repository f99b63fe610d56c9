#pragma once
#include "platform/Collider.h"
#include "platform/Component.h"

class Animator;
class Camera;
class Sprite;
class SpriteMask;
class SpriteRenderer;

// What the leader knows and is about to do. The leader is one object for the whole run of the game.
class PlayerState : public Component {
    DESCRIBED(PlayerState)
    static ClassWide<bool> playerExists;            // the first leader is the one in use

    // Who works with the leader
    FIELD(Handle<class Database>, database);
    FIELD(Handle<class MessageQueuer>, messageQueuer);
    FIELD(Handle<class FindPathing>, findPaths);
    FIELD(Handle<Camera>, mainCamera);
    FIELD(Handle<class CameraController>, camController);
    FIELD(Handle<class FixedJoystick>, fixedJoystick);              // also fed by pads and direction keys
    FIELD(Handle<class PartyController>, partyController);
    FIELD(Handle<class UIController>, uiController);
    FIELD(Handle<Object>, unitGameObject);                          // its own
    FIELD(Handle<class LoadNewArea>, loadNewArea);                  // prepares battles
    FIELD(Handle<class GenerateMonsterRoster>, generateMonsterRoster);
    FIELD(Handle<class ToggleLight>, toggleLight);
    FIELD(Handle<class GameVariables>, gameVariables);
    FIELD(Handle<class EntityController>, myEntityController);      // the leader as a creature
    FIELD(Handle<class EntityController>, petController);
    FIELD(Handle<class SceneController>, sceneController);
    FIELD(Handle<class DayNightController>, dnController);

    // Body
    FIELD(Handle<Animator>, anim);
    FIELD(Handle<SpriteRenderer>, mySpriteRenderer);
    FIELD(Handle<SpriteRenderer>, myShadowSpriteRenderer);
    FIELD(Handle<SpriteRenderer>, myFakeRimLighterRenedrer);
    FIELD(Handle<class FakeRimLighting>, myRimLighting);
    FIELD(Handle<SpriteMask>, mySpriteMask);                        // cuts the torch's glow to the present frame
    FIELD(Handle<SpriteRenderer>, lightSpell);                      // the halo of the light spell
    FIELD(List<Ref<Sprite>>, mySprites, newList);
    FIELD(List<Ref<Sprite>>, stealthSprites, newList);              // of the stealth button
    FIELD(int, animationNumber);                                    // from the name of the sprite now shown
    FIELD(Handle<Object>, childObj);
    FIELD(Handle<Object>, torchImage);
    FIELD(Handle<Object>, shadowingLight);
    FIELD(Handle<Object>, tempLight);
    FIELD(Vec3, lightPos, Vec3{0, -0.095f, 0.1f});                  // of the shadowing light: on the torch's side
    FIELD(Handle<Object>, buffHolder);
    FIELD(Handle<Object>, buffLocationHolder);
    FIELD(Handle<Object>, playerCollider);
    FIELD(Handle<BoxCollider>, myCollider);                         // for contact; on only while creatures are checked
    FIELD(Handle<CircleCollider>, characterDetector);               // within it creatures show their chat bubble

    // Walking
    FIELD(float, moveSpeed, 3.5f);                                  // units a second, in this frame
    FIELD(float, baseSpeed, 3.5f);                                  // at rest: 3.5 walking, 1.75 sneaking
    FIELD(float, slowDown);
    FIELD(Vec3, pos);                                               // moves toward it in this frame
    FIELD(Vec3, lastPos);                                           // where the last frame ended
    FIELD(Vec2, posVec2);
    FIELD(float, distToTarget);
    FIELD(bool, currentlyMoving);
    FIELD(bool, movingInStraightLine);
    FIELD(bool, newDestinationInitiated);
    FIELD(bool, doNotMove);                                         // refuses walks by pointer
    FIELD(bool, actionWalkLock);                                    // likewise, set by the interface
    FIELD(int, clickPointX);                                        // the tile pointed to
    FIELD(int, clickPointY);
    FIELD(Vec2, clickPointFloat);
    FIELD(Vec2, clickPointInt);
    FIELD(List<Vec2>, movementList, newList);                       // from the goal, at 0, back to the next step
    FIELD(int, walkCounter);                                        // the step it is on; -1: none left, -2: arrived and at rest
    FIELD(Vec3, walkPosition);
    FIELD(float, tempNum, 0.56f);                                   // how far one step by key or stick goes, for each axis
    FIELD(Vec2, numberToAdd);                                       // where that step leads
    FIELD(float, changeAngle1, -30);                                // tried when such a step is blocked
    FIELD(float, changeAngle2, 60);
    FIELD(bool, cornerFree);                                        // may cut corners
    FIELD(float, distanceVariance);                                 // by so much
    FIELD(Vec2, playerTestLoc);
    FIELD(Vec2, tileTestLoc);
    FIELD(Handle<Object>, targetMatch);                             // while set, the goal follows it

    // The trail that the others walk
    FIELD(List<Vec2>, followList, newList);                         // the newest first, 25 at the most
    FIELD(bool, dropFollowSpots);                                   // marks every point, to look at
    FIELD(double, distanceChecker);                                 // walked since the last point
    FIELD(float, distanceThreshold, 0.25f);

    // Walks first, then acts: at most one of these counts
    FIELD(bool, moveToTalk);
    FIELD(bool, moveToOpenDoor);
    FIELD(bool, moveToExit);
    FIELD(bool, moveToStash);
    FIELD(bool, moveToTrap);
    FIELD(bool, moveToKiosk);
    FIELD(Handle<class EntityController>, moveToTalker);
    FIELD(Handle<class DoorController>, moveToThisDoor);
    FIELD(Handle<class LoadNewArea>, moveToThisExit);
    FIELD(Handle<class StashController>, moveToThisStash);
    FIELD(Handle<class TrapController>, moveToThisTrap);
    FIELD(Handle<class KioskController>, moveToThisKiosk);

    // Layers that matter to the leader
    FIELD(Layers, checkMask);                                       // exits
    FIELD(Layers, spotMask);                                        // hides what lies behind
    FIELD(Layers, ignoreMask);                                      // walls for walks by pointer
    FIELD(Layers, joyMask);                                         // and by keys and stick
    FIELD(Layers, monsterIgnoreMask);
    FIELD(Layers, fogMask);
    FIELD(Layers, scanMask);

    // Checks and their clocks, in seconds
    FIELD(float, spotDistance, 5);
    FIELD(float, partySpot);                                        // the party's shared awareness
    FIELD(float, spotTicker);
    FIELD(float, rapidTicker);
    FIELD(float, abilityTicker);                                    // since the talent was used; ready at 10
    FIELD(float, manualSearchTicker);                               // until the next search
    FIELD(float, dontWakeTimer);                                    // sleepers sleep on meanwhile
    FIELD(float, combatSafety);                                     // no monster starts a battle meanwhile
    FIELD(float, fogDamper);
    FIELD(bool, enteringBattle);
    FIELD(bool, hiddenBeforeCombat);

    // Hands: presses are ignored for some frames after others
    FIELD(int, clickDamper);
    FIELD(int, upClickDamper);
    FIELD(int, pressDamper, 1);
    FIELD(bool, keyboardMovement);
    FIELD(bool, setLastSprite);
    FIELD(float, flipXTicker);                                      // until the sprite may turn again
    FIELD(bool, escPressed);
    FIELD(bool, pressedOnLeft);                                     // the left quarter of the screen
    FIELD(bool, startedOverUI);
    FIELD(int, tempNoCloseDropdown);                                // an open list stays open for so many frames
    FIELD(float, shopTabDistanceToDrop);
    FIELD(List<std::string>, languages, List<std::string>{"en", "ja", "ko", "zh", "es", "fr", "de", "it", "pt-PT", "pt-BR", "ru", "pl", "uk"});

    bool IsClickingOff() const;                                     // the scene takes no presses now
};
