#pragma once
#include "platform/Component.h"

// A weapon in somebody's hands, as it is seen.
class WeaponController : public Component {
    DESCRIBED(WeaponController)
    FIELD(float, modMinDamage);             // what the item's bonuses add to its damage
    FIELD(float, modMaxDamage);

    void CalculateWeaponDamage(const class ItemBase& item);

    FIELD(Handle<class CombatController>, myWeilderController);     // who holds it
    FIELD(Handle<Object>, myWeilder);
    FIELD(Handle<class SpriteRenderer>, myWeilderSpriteRenderer);
    FIELD(Handle<class EntityController>, entityController);
    FIELD(float, minDamage);
    FIELD(float, maxDamage);
    FIELD(float, weaponMaxRange);
    FIELD(float, weaponMinRange);
    FIELD(List<Ref<class Sprite>>, thisWeaponSprite, newList);
    void SetSprites();
    FIELD(float, secondaryMinDamage);       // of its fire, frost or poison
    FIELD(float, secondaryMaxDamage);
    FIELD(bool, torchWeapon);
    FIELD(List<Ref<class Clip>>, myHit, newList);                   // what its blows sound like; none: by its kind of damage
    FIELD(Handle<SpriteRenderer>, outlinerRenderer);
    FIELD(Ref<class Sprite>, myDefaultIcon);        // as it lies in a bag
};
