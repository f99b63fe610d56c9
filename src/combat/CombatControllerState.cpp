/*
 * Builds a combatant whose fields start as their declarations say.
 */
#include "combat/CombatController.h"

CombatController::CombatController() = default;

