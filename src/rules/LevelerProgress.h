#pragma once
#include "rules/LevelerExperience.h"

class HeroBase;

// Skills, abilities and spells are learned by use: level n begins at progress ((n - 1) * 2) squared. Those ending in _HB teach
// heroes who train while the party is elsewhere.
class LevelerProgress : public LevelerExperience {
    DESCRIBED(LevelerProgress, LevelerExperience)

    // Skills learn from successes. `monsterLvl` is the level of what was overcome; 9999: nothing can be learned from it.
    void UpdateSkillLVL(Handle<Object> entity, const std::string& skillname, bool succeeded, float monsterLvl, int skillNum, bool party);
    void UpdateSkillLVL_HB(HeroBase& hero, const std::string& skillname, bool succeeded, float monsterLvl, int skillNum, bool party);
    // Abilities and spells learn from every attempt, up to their highest level.
    void UpdateAbilityLVL(Handle<Object> entity, const std::string& skillname, bool succeeded, float monsterLvl, int abilityNum, bool isSpell);
    void UpdateAbilityLVL_HB(HeroBase& hero, const std::string& skillname, bool succeeded, float monsterLvl, int abilityNum, bool isSpell);

    // After its progress was changed by hand: the level that goes with it. A locked skill, or one never learned, has none.
    void SetSkillLvl(Handle<EntityStats> stats, Handle<Object> entity, SkillBase& skill);
    void UpdatePartySkills(Handle<EntityStats> stats, SkillBase& skill, int index);     // raises the level, never lowers it

    // A spell is free once the one that locks it is half learned, or as long as something worn lends it.
    void ReassessLocks(Handle<EntityStats> stats, const List<Ref<SpellBase>>& spells) const;
    void SyncSeekingMissile(const List<Ref<SpellBase>>& spells) const;                              // it is always as good as the plain missile

    // ---- For the panels. Shares of a level go from 0 to 1.
    int ReassessNextSkillLevels(bool isSpell, bool isAbility, bool isSkill, Handle<EntityStats> stats, const Ref<HeroBase>& hero, int index);  // where its next level begins
    int PointsToNextLevel(Handle<EntityStats> stats, const SkillBase& skill, int level) const;
    float AmountToNextSkillLVL(Handle<EntityStats> stats, const SkillBase& skill, int level) const;        // the share that is done
    // Progress still to be made.
    float AmountToNextSkillLVL2(const Ref<HeroBase>& hero, Handle<EntityStats> stats, const std::string& name, bool isAbility, bool isSpell) const;
    float AmountToNexAbilitytLVL(Handle<Object> entity, const std::string& name);                          // the share that is done
    // Where the level begins, and the next; what is missing; the share that is done; the progress.
    List<float> AmountToNexAbilitytLVL_HB(HeroBase& hero, const std::string& name);
};
