#pragma once
#include "platform/Component.h"

// A weapon in somebody's hands, as it is seen.
class WeaponController : public Component {
    DESCRIBED(WeaponController)
    FIELD(float, modMinDamage);             // what the item's bonuses add to its damage
    FIELD(float, modMaxDamage);

    void CalculateWeaponDamage(const class ItemBase& item);
};
