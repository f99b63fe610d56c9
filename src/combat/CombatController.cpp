#include "combat/CombatController.h"
#include "platform/NotBuilt.h"

DESCRIBE(CombatController);

void CombatController::ToggleMyHealthBar(bool) { notBuilt("CombatController::ToggleMyHealthBar"); }
void CombatController::ReEnable() { notBuilt("CombatController::ReEnable"); }
void CombatController::EndAttackAnimation(CombatController&) { notBuilt("CombatController::EndAttackAnimation"); }
void CombatController::DetermineStance() { notBuilt("CombatController::DetermineStance"); }
void CombatController::ToggleStanceOn() { notBuilt("CombatController::ToggleStanceOn"); }
void CombatController::ToggleStanceOff() { notBuilt("CombatController::ToggleStanceOff"); }
