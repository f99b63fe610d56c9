#include "combat/CombatCycler.h"
#include "platform/NotBuilt.h"

DESCRIBE(CombatGeneration);

void CombatGeneration::GeneratePartyAssets() { notBuilt("CombatCycler::GeneratePartyAssets"); }
void CombatGeneration::GenerateAlliedAssets() { notBuilt("CombatCycler::GenerateAlliedAssets"); }
void CombatGeneration::GenerateEnemiesAssets() { notBuilt("CombatCycler::GenerateEnemiesAssets"); }
void CombatGeneration::DetermineInitiativeOrder() { notBuilt("CombatCycler::DetermineInitiativeOrder"); }
void CombatGeneration::MakeBrutesSmall() { notBuilt("CombatCycler::MakeBrutesSmall"); }
void CombatGeneration::MakeBrutesBig() { notBuilt("CombatCycler::MakeBrutesBig"); }
