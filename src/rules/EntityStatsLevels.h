#pragma once
#include "rules/EntityStatsTally.h"

class EntityStats;

// How monsters and recruits come to the strength of their level, and which traits they get.
class EntityStatsLevels : public EntityStatsTally {
    DESCRIBED(EntityStatsLevels, EntityStatsTally)

    void LevelMonster();                    // from its values at level 1; attributes grow with every call
    void AddSpot();                         // Awareness, Stealth and Evasion at its level
    void LevelExtra();                      // the levels that its traits grant
    void LevelCharacter(int levelToStopSkillsAt);       // a recruit: points of later levels are the player's to spend
    void AssignTraits();                    // of its kind, its body, its species and its own; none twice
    void AssignWearableItems();             // the twelve places are the first children of equipmentHolder
};

namespace GF {

// As myStartingSkillValues shares them out. They become progress in the skills.
void DistributeSkillPoints(EntityStats& thisES, int skillPoints);

} // namespace GF
