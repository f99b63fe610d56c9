/*
 * Defines the operations for skipping, delaying, fleeing and ending a battle; each body only
 * passes its own name to notBuilt and touches no state itself.
 */
#include "combat/CombatCycler.h"
#include "platform/NotBuilt.h"

DESCRIBE(CombatDecisions);

// The text carries the prefix CombatCycler, though the method is defined on CombatDecisions.
void CombatDecisions::SkipTurn() { notBuilt("CombatCycler::SkipTurn"); }
void CombatDecisions::DelayTurn(int) { notBuilt("CombatCycler::DelayTurn"); }
void CombatDecisions::ChangeEntityNum(Handle<Object>, int) { notBuilt("CombatCycler::ChangeEntityNum"); }
void CombatDecisions::RemoveFromDelayList() { notBuilt("CombatCycler::RemoveFromDelayList"); }
void CombatDecisions::CheckFleePosition() { notBuilt("CombatCycler::CheckFleePosition"); }
void CombatDecisions::Flee() { notBuilt("CombatCycler::Flee"); }
void CombatDecisions::DetectBattleEnd() { notBuilt("CombatCycler::DetectBattleEnd"); }
void CombatDecisions::KillAll() { notBuilt("CombatCycler::KillAll"); }
