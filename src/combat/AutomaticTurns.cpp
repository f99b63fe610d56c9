#include "combat/AutomaticTurns.h"
#include "platform/NotBuilt.h"

DESCRIBE(AutomaticTurns);

void AutomaticTurns::AutoTurnPhase1() { notBuilt("CombatCycler::AutoTurnPhase1"); }
void AutomaticTurns::SetUpFillingTargets() { notBuilt("CombatCycler::SetUpFillingTargets"); }
void AutomaticTurns::RunActionSetup() { notBuilt("CombatCycler::RunActionSetup"); }
