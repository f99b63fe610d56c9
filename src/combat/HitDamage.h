#pragma once
#include "combat/HitDefenses.h"

// What one blow with a weapon, or with an ability that strikes like one, costs its victim.
class HitDamage : public HitDefenses {
    DESCRIBED(HitDamage, HitDefenses)
    // The whole blow of the present attacker against the present defender. An override other than 0 is the damage, whatever else counts.
    void DealDamage(bool includeWeapon, bool useStr, float damageOverride);
    void GetMinMaxDamage();
    float GetWeaponSTRPenalty(const EntityStats& attackerStats);    // 1, or less for a weapon that is too heavy

protected:
    void FeelDamage() const;                                        // the defender's traits
    void CountRecords();                                            // of the highest damage

private:
    void ThrowWeapon();
    float SumUp(bool includeWeapon, bool usesStrength);
    void AddStrength(bool includeWeapon);
    float ThrowBackstab();
    bool IsTooNear() const;
    void RefreshWeaponSkill() const;
    void ThrowCritical();
    void HurtNeighbours();
    float PassArmor(float damageOverride);
    void Steal();
};
