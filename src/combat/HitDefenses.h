#pragma once
#include "combat/HitTypes.h"

class ItemAttributeModifier;

// What stands between a blow and the body, and what the blow does to others and later.
class HitDefenses : public HitTypes {
    DESCRIBED(HitDefenses, HitTypes)
    int CalculateArmorResistance();                                 // sets damageReduction; gives the damage that no armour stops
    float CalculateTypeMult() const;                                // by what the attacker's gear can do to this kind of creature

    float DeductManaShield(EntityStats& thisES, float thisDmg);     // both give what is left of the damage
    float DeductParry(EntityStats& thisES, float thisDmg);

    void CheckForBleeding();
    void CheckForManaBleeding();
    void ApplyCollateral(EntityStats& thisTarget, float amountToChange, bool fillStatBoxes, bool flash);       // to enemies beside the target

protected:
    bool IsRanged() const;
    float ExtraDamage() const;                                      // what works on the two of them adds to every blow

private:
    struct Screen;
    struct WoundKind;
    float Deduct(EntityStats& defender, float damage, const Screen& screen);
    float WeaponBonus(float ItemAttributeModifier::*bonus) const;
    StatChange& Wound(const WoundKind& kind, float depth);
};
