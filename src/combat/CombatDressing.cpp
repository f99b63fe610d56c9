#include "combat/CombatCycler.h"
#include "platform/NotBuilt.h"

DESCRIBE(CombatDressing);

void CombatDressing::PanTileStrips() { notBuilt("CombatCycler::PanTileStrips"); }
void CombatDressing::RandomizeProps() { notBuilt("CombatCycler::RandomizeProps"); }
void CombatDressing::DisableTempBlockers() { notBuilt("CombatCycler::DisableTempBlockers"); }
