#pragma once
#include "platform/Component.h"
#include "platform/Layers.h"

class Animator;
class Clip;
class ItemBase;
class Slider;
class SpriteMask;
class SpriteRenderer;
class TrailRenderer;

// One combatant on the battle grid: how it stands, where it walks, what it holds and what it remembers. Heroes carry theirs
// everywhere; outside battles it rests.
class CombatControllerState : public Component {
    DESCRIBED(CombatControllerState)

    // How it stands
    FIELD(bool, isMonster);
    FIELD(bool, hasWeapon);                         // and its picture
    FIELD(int, musicIndex);                         // of the battle that it begins
    FIELD(bool, isMoving);
    FIELD(bool, isDead);
    FIELD(bool, inKillProcess);                     // it is falling
    FIELD(bool, poisoned);
    FIELD(bool, chilled);
    FIELD(bool, summoned);                          // came in during the battle
    FIELD(bool, heroSummoned);                      // likewise, on the heroes' side
    FIELD(Handle<class CombatController>, summoner);
    FIELD(bool, dropItems, true);
    FIELD(bool, runningAfraid);
    FIELD(bool, morphing);
    FIELD(bool, fled);
    FIELD(bool, hidden);                            // not to be seen, nor pressed
    FIELD(bool, delayed);
    FIELD(bool, checkedIn);                         // has come onto the field
    FIELD(bool, iveBeenActivatedAlready);
    FIELD(bool, isFlanked);
    FIELD(bool, youCanMoveOnMe);                    // the next walk may end on a taken tile
    FIELD(bool, dontMoveOnInit);
    FIELD(bool, disableAfterRun);
    FIELD(bool, overrideMouse);                     // a script presses in the player's place
    FIELD(Handle<Slider>, mySlider);                // its life, above it

    // Turns
    FIELD(bool, hasMoved);
    FIELD(int, lastMoved);                          // above 0 while a step has its effects
    FIELD(int, handOffset);
    FIELD(int, turnsTaken);
    FIELD(int, numberOfActionsLeft, 1);
    FIELD(int, moveLimit, 100);                     // tiles it may still walk in this turn

    // Brutes are larger than others of their kind, and of another colour.
    FIELD(float, brute, 1);
    FIELD(bool, bruteSet);
    FIELD(bool, wasOffsetThisFrame);
    FIELD(Vec3, HSV, Vec3{0, 1, 0});
    FIELD(Vec3, HSV2, Vec3{0, 1, 0});

    // What it remembers, the latest first
    FIELD(List<std::string>, lastSpecialUsed, newList);
    FIELD(List<std::string>, usedAgainstMe, newList);
    FIELD(List<std::string>, lastAttackedMe, newList);
    FIELD(List<std::string>, lastDamageType, newList);
    FIELD(Handle<CombatController>, lastAttacked);
    FIELD(std::string, followUpAbility);            // the second step of an ability, in the next attempt

    FIELD(bool, usingAutoButton);
    FIELD(bool, onAuto);                            // this turn plays by itself
    FIELD(bool, fullAuto);                          // and every other

    // Who works with it
    FIELD(Handle<class FindPathing>, findPaths);
    FIELD(Handle<class EntityShadow>, entityShadows);
    FIELD(Handle<class SceneController>, sceneController);
    FIELD(Handle<class DayNightController>, dayNightController);
    FIELD(Handle<class GameVariables>, gameVariables);
    FIELD(Handle<class CombatCycler>, combatCycler);                // in battles only, as the next
    FIELD(Handle<class CombatCalculator>, combatCalculator);
    FIELD(Handle<CombatController>, downTarget);
    FIELD(Handle<class EntityStats>, entityStats);
    FIELD(Handle<class EntityController>, entityController);
    FIELD(Handle<class FeatController>, featController);
    FIELD(Handle<TrailRenderer>, trailRenderer);
    FIELD(List<Handle<class FollowerController>>, followers, newList);

    // How it is seen and heard
    FIELD(float, entityMoveSpeed);                  // tiles a second
    FIELD(Handle<Object>, thisGameObject);
    FIELD(Handle<Object>, healthBarLoc);
    FIELD(Handle<Object>, buffLocationHolder);
    FIELD(Handle<Object>, buffHolder);
    FIELD(List<Vec3>, buffLocations, newList);      // places of the icons; the last one takes all that find no other
    FIELD(List<Handle<SpriteRenderer>>, buffs, newList);            // icons of what works on it
    FIELD(Vec3, pos);                               // walks toward it
    FIELD(Vec3, lastPos);                           // where its last step began
    FIELD(Handle<Animator>, anim);
    FIELD(float, speedModifier, 1);                 // of all its movements
    FIELD(float, moveAnimSpeed);
    FIELD(float, attackAnimSpeed, 1);
    FIELD(float, animSpeed);                        // while it stands
    FIELD(List<Ref<Clip>>, deathSound, newList);
    FIELD(List<Ref<Clip>>, femaleDeathSound, newList);
    FIELD(List<Ref<Clip>>, tauntSound, newList);
    FIELD(List<Ref<Clip>>, specialSound, newList);
    FIELD(int, animDelay);
    FIELD(Handle<SpriteRenderer>, mySpriteRenderer);
    FIELD(Handle<SpriteRenderer>, myShadowSpriteRenderer);
    FIELD(Handle<SpriteRenderer>, myWeaponSpriteRenderer);
    FIELD(Handle<SpriteRenderer>, myWeaponShadowSpriteRenderer);

    // Walking
    FIELD(int, walkCounter);                        // the next step; -1: none left
    FIELD(bool, isAttacking);
    FIELD(List<Vec2>, movementList, newList);       // the last step first
    FIELD(Vec3, walkPosition);
    FIELD(Vec2, clickPointFloat);                   // the tile pressed last
    FIELD(Cell, clickPointInt);
    FIELD(Vec3, clickPoint3D);
    FIELD(int, clickPointX);
    FIELD(int, clickPointY);
    FIELD(int, tempX);
    FIELD(int, tempY);
    FIELD(int, moveTarget, -1);
    FIELD(bool, newDestinationInitiated);
    FIELD(Layers, enterMask);
    FIELD(Layers, blockMask);
    FIELD(Layers, attackMask);
    FIELD(Vec3, combatStartPosition);
    FIELD(Vec3, defaultStartPosition);
    FIELD(Vec2, testAttackPosition);                // pressed twice, it walks there

    // In its hands, and how it holds them: tables of poses, one for each frame
    FIELD(Handle<Object>, myWeapon);
    FIELD(Handle<Object>, myShield);
    FIELD(Handle<Object>, myArmor);
    FIELD(Handle<class WeaponController>, weaponController);
    FIELD(Ref<ItemBase>, weaponIB);
    FIELD(Handle<class ShieldController>, shieldController);
    FIELD(Handle<class ItemHolder>, weaponHolder);
    FIELD(List<std::string>, weaponOffsetHolder, newList);          // the one in use
    FIELD(List<std::string>, weaponOffsetOneHanded, newList);
    FIELD(List<std::string>, weaponOffsetTwoHanded, newList);
    FIELD(List<std::string>, weaponOffsetRanged, newList);
    FIELD(List<std::string>, weaponOffsetMagic, newList);
    FIELD(List<std::string>, weaponOffsetTaunt, newList);
    FIELD(List<std::string>, weaponOffsetDeath, newList);
    FIELD(List<std::string>, shieldOffsetHolder, newList);          // the one in use
    FIELD(List<std::string>, shieldOffsetOneHanded, newList);
    FIELD(List<std::string>, shieldOffsetMagic, newList);
    FIELD(List<std::string>, shieldOffsetTaunt, newList);
    FIELD(List<std::string>, shieldOffsetDeath, newList);
    FIELD(std::string, weaponIdleSpriteOneHanded);
    FIELD(std::string, weaponIdleSpriteTwoHanded);
    FIELD(std::string, weaponMoveOneHandedSprite);
    FIELD(std::string, weaponMoveTwoHandedSprite);
    FIELD(int, weaponIdleSpriteRanged);
    FIELD(int, shieldIdleSprite);
    FIELD(int, weaponMoveRangedSprite);
    FIELD(int, shieldMoveSprite);
    FIELD(Vec3, spellEmissionPoint);
    FIELD(int, positionIteration);
    FIELD(int, positionCut);
    FIELD(int, layerMod);
    FIELD(List<std::string>, weaponCutter, List<std::string>{"0", "0"});
    FIELD(List<std::string>, positionCutter, List<std::string>{"0", "0"});

    FIELD(Handle<Object>, attackPrefab);
    FIELD(Handle<Object>, attackAnimation);
    FIELD(Vec3, attackPosition);
    FIELD(float, myLayerOrder);

    // Rims of light, and what cuts them to their shapes
    FIELD(Handle<SpriteRenderer>, myFakeLightingRenderer);
    FIELD(Handle<SpriteMask>, myRimMaskRenderer);
    FIELD(Handle<SpriteRenderer>, myWeaponFakeLightingRenderer);
    FIELD(Handle<SpriteMask>, myWeaponRimMaskRenderer);
    FIELD(Handle<SpriteMask>, myWeaponMaskRenderer);
    FIELD(Handle<SpriteRenderer>, myShieldFakeLightingRenderer);
    FIELD(Handle<SpriteMask>, myShieldRimMaskRenderer);

    FIELD(bool, iClicked);
    FIELD(bool, hitMovementStep);
    FIELD(bool, behindSomething);                   // in this frame
    FIELD(Handle<SpriteRenderer>, behindSomethingSR);
    Routine showMovePositions;

    CombatControllerState();

protected:
    class CombatController& Whole();                // the families of what it does reach each other through it
};
