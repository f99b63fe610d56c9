#pragma once
#include "combat/HitDamage.h"

// What a weapon sets off in whom it hits, and what its bearer learns.
class HitEffects : public HitDamage {
    DESCRIBED(HitEffects, HitDamage)
    Routine AttemptToAtttachWeaponEffect();                         // fire, frost and poison that last
    void PerformWeaponSkillCheck();
    void PerformAbilitySkillCheck(const std::string& abilityName);  // once in an attempt
};
