#pragma once
#include "rules/EntityStatsTally.h"

class EntityStats;
class FeatController;
class TraitBase;

// How monsters and recruits come to the strength of their level, and which traits they get.
class EntityStatsLevels : public EntityStatsTally {
    DESCRIBED(EntityStatsLevels, EntityStatsTally)

    void LevelMonster();                    // life and mana from those of level 1; attributes grow with every call
    void AddSpot();                         // Awareness, Stealth and Evasion at its level
    void LevelExtra();                      // the levels that its traits grant
    void LevelCharacter(int levelToStopSkillsAt);       // a recruit: points of later levels are the player's to spend
    void AssignTraits();                    // of its kind, its body, its species and its own; none twice
    void AssignWearableItems();             // the twelve places are the first children of equipmentHolder

private:
    void RaiseToScene();
    void Grow();
    bool MeetsDifficulty() const;
    void ApplyDifficulty();
    void AssignTrait(const Ref<TraitBase>& trait, FeatController& feats) const;
};

namespace GF {

// As myStartingSkillValues shares them out. They become progress in the skills.
void DistributeSkillPoints(EntityStats& thisES, int skillPoints);

} // namespace GF
