#pragma once
#include "abilities/AbilityKnockback.h"

class AbilityBase;
class SkillBase;
class SpellBase;

// Whoever uses an ability or spell pays for it, and learns.
class AbilityCosts : public AbilityKnockback {
    DESCRIBED(AbilityCosts, AbilityKnockback)
    // Takes the mana, and lets the ability or spell of that name grow. One of the two lists is none. What the party has mastered, memorised
    // or unlocked is told at once, and again when the battle is over.
    void CalculateMPLoss(EntityStats& entityStats, const List<Ref<AbilityBase>>& abilityBase, const List<Ref<SpellBase>>& spellBase, const std::string& skillName);

    static float EffectiveLevel(const AbilityBase& ability);        // at least 1, and not above its cap
    static float DmgModCalc(const AbilityBase& ability);            // what it multiplies damage with, or adds to it

private:
    void Master(EntityStats& payer, const List<Ref<AbilityBase>>& abilities, const std::string& name);
    void Learn(EntityStats& payer, const List<Ref<SpellBase>>& spells, const std::string& name);
    void Tell(const EntityStats& hero, const Ref<SkillBase>& skill, int message, const char* alert) const;
    template <class Skill> void TellUnlocked(const EntityStats& hero, const List<Ref<Skill>>& skills, const std::string& key, const char* alert) const;
};
