#pragma once
#include "platform/Component.h"
#include "text/MessageQueuer.h"

class AbilityBase;
class EntityStats;
class HeroBase;
class SkillBase;
class SpellBase;

// Experience, levels and learning: Tracker::ST->leveler.
class Leveler : public Component {
    DESCRIBED(Leveler)

    // ---- LevelerExperience.cpp
    // Experience, and what a new level brings. Level n begins at ((n - 1) * levelMult) squared.
    NEEDED(Handle<MessageQueuer>, messageQueuer);

    // The lists of whoever learned or tried something last: not copies
    FIELD(List<Ref<SkillBase>>, skillBase);
    FIELD(List<Ref<SpellBase>>, spellBase);
    FIELD(List<Ref<AbilityBase>>, abilityBase);

    FIELD(float, levelMult, 2.5f);
    FIELD(bool, playingLevelSound);                                         // another one would come too soon

    bool UpdateLVL(Handle<Object> entity, float exp, bool playSound);       // true: a level was gained, or several. None is ever lost.
    void SetCharacterLvl(Handle<EntityStats> stats, Handle<Object> entity, int levelToSet);
    void LevelUp(Handle<EntityStats> stats);                                // more life and mana, all of it there; points for abilities and traits

    int ThisLevelsEXP(Handle<EntityStats> stats) const;                     // where the level began
    int LastLevelsEXP(Handle<EntityStats> stats) const;                     // and the one before
    float PercentToNextLVL(Handle<Object> entity);                          // 0 to 1. Experience below the present level rises to its beginning.
    float amountToNextLVL(Handle<Object> entity) const;                     // experience at which the next level begins

    Routine NoLongerLeveling();

    // ---- LevelerProgress.cpp
    // Skills, abilities and spells are learned by use: level n begins at progress ((n - 1) * 2) squared. Those ending in _HB teach
    // heroes who train while the party is elsewhere.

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
    int PointsToNextLevel(Handle<EntityStats> stats, const SkillBase& skill, int level) const;
    float AmountToNextSkillLVL(Handle<EntityStats> stats, const SkillBase& skill, int level) const;        // the share that is done
    // Progress still to be made.
    float AmountToNextSkillLVL2(const Ref<HeroBase>& hero, Handle<EntityStats> stats, const std::string& name, bool isAbility, bool isSpell) const;
    float AmountToNexAbilitytLVL(Handle<Object> entity, const std::string& name);                          // the share that is done
    // Where the level begins, and the next; what is missing; the share that is done; the progress.
    List<float> AmountToNexAbilitytLVL_HB(HeroBase& hero, const std::string& name);

    // ---- LevelerChecks.cpp
    // The two throws that decide everything uncertain. Whoever makes one learns from it.

    // The level and 0 to 20 must be above the difficulty.
    bool SkillCheck(Handle<Object> entity, float difficulty, const std::string& skillToCheck, float monsterLvl, bool party, bool useBonuses);
    // The level, 0 to 100 and the bonus must be above the difficulty.
    bool AbilityCheck(Handle<Object> entity, float difficulty, const std::string& skillToCheck, float bonusToHit, float monsterLvl, bool updateLevel);
    void IncreasePartySkill(const List<Handle<Object>>& heroes, float difficulty, const std::string& skillName, float defenseLevel);

    // Nobody asks for these.
    int ReassessNextSkillLevels(bool isSpell, bool isAbility, bool isSkill, Handle<EntityStats> stats, const Ref<HeroBase>& hero, int index);  // where its next level begins

private:
    // ---- LevelerExperience.cpp
    // Into the queue that the end of a battle shows, and in a battle into the log too. Summoned creatures keep silent.
    void Tell(const EntityStats& who, MessageQueuer::MessageType what, const std::string& subject = "");
    int ExperienceAt(float level) const;
    int LevelAt(float experience) const;
    void GainLevel(EntityStats& stats);
};
