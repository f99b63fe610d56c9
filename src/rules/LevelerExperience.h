#pragma once
#include "platform/Component.h"
#include "text/MessageQueuer.h"

class AbilityBase;
class EntityStats;
class SkillBase;
class SpellBase;

// Experience, and what a new level brings. Level n begins at ((n - 1) * levelMult) squared.
class LevelerExperience : public Component {
    DESCRIBED(LevelerExperience)
    FIELD(Handle<MessageQueuer>, messageQueuer);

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

protected:
    // Into the queue that the end of a battle shows, and in a battle into the log too. Summoned creatures keep silent.
    void Tell(const EntityStats& who, MessageQueuer::MessageType what, const std::string& subject = "");

private:
    int ExperienceAt(float level) const;
    int LevelAt(float experience) const;
    void GainLevel(EntityStats& stats);
};
