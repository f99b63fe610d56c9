#include "combat/CombatantAttacks.h"
#include "combat/CombatController.h"
#include "platform/NotBuilt.h"

DESCRIBE(CombatantAttacks);

void CombatantAttacks::MakeAnAttack() { notBuilt("CombatController::MakeAnAttack"); }
void CombatantAttacks::MoveToAndAttackTarget() { notBuilt("CombatController::MoveToAndAttackTarget"); }
void CombatantAttacks::InitiateAttackAnimation() { notBuilt("CombatController::InitiateAttackAnimation"); }
void CombatantAttacks::EndAttackAnimation(CombatController&) { notBuilt("CombatController::EndAttackAnimation"); }
void CombatantAttacks::GenerateAttackEffect() { notBuilt("CombatController::GenerateAttackEffect"); }
