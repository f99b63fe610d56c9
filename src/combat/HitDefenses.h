#pragma once
#include "combat/HitTypes.h"

// What stands between a blow and the body, and what the blow does to others and later.
class HitDefenses : public HitTypes {
    DESCRIBED(HitDefenses, HitTypes)
    int CalculateArmorResistance();                                 // sets damageReduction; gives the damage that no armour stops
    float CalculateTypeMult(const List<Ref<ItemBase>>& itemsToCheck);       // against this kind of creature. Fills the list with what the attacker wears.

    float DeductManaShield(EntityStats& thisES, float thisDmg);     // both give what is left of the damage
    float DeductParry(EntityStats& thisES, float thisDmg);

    void CheckForBleeding();
    void CheckForManaBleeding();
    void ApplyCollateral(EntityStats& thisTarget, float amountToChange, bool fillStatBoxes, bool flash);       // to enemies beside the target
};
