#pragma once
#include "abilities/AbilityFamily.h"

// Abilities that end in a blow share what it may do besides hurting.
class BlowFamily : public AbilityFamily {
    DESCRIBED(BlowFamily, AbilityFamily)
protected:
    void AddSkill(const AbilityBase& ability, float extraDamage = 0) const;             // its level to the throw, its bonus to the damage
    void Lunge(float delay, float hang, Ref<class Clip> sound = {}) const;              // almost halfway to the victim, and back
    // The victim was hit, lives, can be stunned, and is overcome by the caster's skill. Who can never be stunned says so.
    bool Stuns(const std::string& ability) const;
    void Stun(float level) const;
    bool StandsFirm(const EntityStats& stats) const { return stats.rooted || stats.resistKnockback; }
    void SayResisted(CombatController& who) const;
};
