#include "combat/CombatCycler.h"
#include "platform/NotBuilt.h"

DESCRIBE(CombatSetUp);

void CombatSetUp::Created() {}
void CombatSetUp::Enabled() {}
void CombatSetUp::Start() {}
void CombatSetUp::DisablePlayer() { notBuilt("CombatCycler::DisablePlayer"); }
void CombatSetUp::SetTirednessValues() { notBuilt("CombatCycler::SetTirednessValues"); }
Routine CombatSetUp::DestroyViewBlocker() { notBuilt("CombatCycler::DestroyViewBlocker"); return {}; }
