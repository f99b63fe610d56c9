#include "combat/CombatResults.h"
#include "platform/NotBuilt.h"

DESCRIBE(CombatResults);

Routine CombatResults::CombatResolution() { notBuilt("CombatCycler::CombatResolution"); return {}; }
