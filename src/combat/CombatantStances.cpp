#include "combat/CombatantStances.h"
#include "combat/CombatController.h"
#include "platform/NotBuilt.h"

DESCRIBE(CombatantStances);

void CombatantStances::DetermineStance() { notBuilt("CombatController::DetermineStance"); }
void CombatantStances::ToggleStanceOn() { notBuilt("CombatController::ToggleStanceOn"); }
void CombatantStances::ToggleStanceOff() { notBuilt("CombatController::ToggleStanceOff"); }
void CombatantStances::TurnOffAllAnimations() { notBuilt("CombatController::TurnOffAllAnimations"); }
void CombatantStances::ActivateConstantIdling() { notBuilt("CombatController::ActivateConstantIdling"); }
void CombatantStances::ResetWeaponOffset() { notBuilt("CombatController::ResetWeaponOffset"); }
void CombatantStances::InitiateMagicAnimation() { notBuilt("CombatController::InitiateMagicAnimation"); }
