#include "rules/EntityStatsLevels.h"
#include "platform/NotBuilt.h"

DESCRIBE(EntityStatsLevels);

void EntityStatsLevels::LevelMonster() { notBuilt("EntityStats::LevelMonster"); }
void EntityStatsLevels::AddSpot() { notBuilt("EntityStats::AddSpot"); }
void EntityStatsLevels::LevelExtra() { notBuilt("EntityStats::LevelExtra"); }
void EntityStatsLevels::LevelCharacter(int) { notBuilt("EntityStats::LevelCharacter"); }
void EntityStatsLevels::AssignTraits() { notBuilt("EntityStats::AssignTraits"); }
void EntityStatsLevels::AssignWearableItems() { notBuilt("EntityStats::AssignWearableItems"); }
void GF::DistributeSkillPoints(EntityStats&, int) { notBuilt("GF::DistributeSkillPoints"); }
