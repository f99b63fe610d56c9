#include "combat/CombatCycler.h"
#include "platform/NotBuilt.h"

DESCRIBE(CombatTurns);

Routine CombatTurns::CycleTurn() { notBuilt("CombatCycler::CycleTurn"); return {}; }
void CombatTurns::StartTurnCycle() { notBuilt("CombatCycler::StartTurnCycle"); }
void CombatTurns::IncreaseCycleNum() { notBuilt("CombatCycler::IncreaseCycleNum"); }
void CombatTurns::ForceEndTurn() { notBuilt("CombatCycler::ForceEndTurn"); }
void CombatTurns::HookScripts() { notBuilt("CombatCycler::HookScripts"); }
void CombatTurns::SetUpScriptConnections() { notBuilt("CombatCycler::SetUpScriptConnections"); }
Routine CombatTurns::TurnEndAssesser() { notBuilt("CombatCycler::TurnEndAssesser"); return {}; }
Routine CombatTurns::WaitBeforeCycle(float, Handle<CombatController>) { notBuilt("CombatCycler::WaitBeforeCycle"); return {}; }
