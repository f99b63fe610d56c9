#pragma once
#include "platform/Component.h"

// One combatant on the battle grid.
class CombatController : public Component {
    DESCRIBED(CombatController)
    FIELD(Handle<class EntityController>, entityController);
    FIELD(Handle<class SpriteRenderer>, mySpriteRenderer);
    FIELD(bool, hidden);                            // not to be seen
    FIELD(Vec3, combatStartPosition);
    FIELD(Handle<class FeatController>, featController);

    // How it stands
    FIELD(bool, summoned);                          // came in during the battle
    FIELD(bool, heroSummoned);                      // likewise, and is one of the heroes
    FIELD(bool, isDead);
    FIELD(bool, fled);
    FIELD(bool, poisoned);
    FIELD(bool, chilled);
    FIELD(int, moveLimit, 100);                     // tiles it may still walk in this turn
    FIELD(int, lastMoved);                          // above 0 while a step has its effects
    FIELD(Vec3, lastPos);                           // where its last step began

    // How it is seen
    FIELD(Handle<class Animator>, anim);
    FIELD(float, animSpeed);                        // while it stands
    FIELD(float, speedModifier, 1);                 // of all its movements
    FIELD(Handle<class Slider>, mySlider);          // its life, above it
    FIELD(List<Handle<class SpriteRenderer>>, buffs, newList);      // icons of what works on it
    FIELD(Handle<Object>, buffHolder);
    FIELD(List<Vec3>, buffLocations, newList);      // places of the icons; the last one takes all that find no other

    FIELD(Handle<class SpriteRenderer>, myFakeLightingRenderer);     // the rim of light around it, and what cuts that to its shape
    FIELD(Handle<class SpriteMask>, myRimMaskRenderer);

    void ToggleMyHealthBar(bool show);
    FIELD(Handle<Object>, buffLocationHolder);

    // In its hands
    FIELD(bool, hasWeapon);
    FIELD(Handle<Object>, myWeapon);
    FIELD(Handle<Object>, myShield);
    FIELD(Handle<class WeaponController>, weaponController);
    FIELD(Ref<class ItemBase>, weaponIB);

    // Brutes are larger than others of their kind.
    FIELD(float, brute, 1);
    FIELD(bool, bruteSet);
    FIELD(bool, wasOffsetThisFrame);

    void FlipOutliners();                           // as the body is turned
    void DetermineBrute();
};
