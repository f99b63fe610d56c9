#include "combat/CombatantWalk.h"
#include "combat/CombatController.h"
#include "platform/NotBuilt.h"

DESCRIBE(CombatantWalk);

void CombatantWalk::GoToLocation(bool, float, float) { notBuilt("CombatController::GoToLocation"); }
bool CombatantWalk::DoMoveEffects() { notBuilt("CombatController::DoMoveEffects"); return false; }
void CombatantWalk::CheckStepLanding() { notBuilt("CombatController::CheckStepLanding"); }
Routine CombatantWalk::ShowMovePositions(float, int) { notBuilt("CombatController::ShowMovePositions"); co_return; }
Routine CombatantWalk::FadeWater() { notBuilt("CombatController::FadeWater"); co_return; }
void CombatantWalk::ResetColliders() { notBuilt("CombatController::ResetColliders"); }
