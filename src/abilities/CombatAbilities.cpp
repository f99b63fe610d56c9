/*
 * Registers four methods of the shared battle component, so that they can be found by name.
 */
#include "abilities/CombatAbilities.h"
#include "abilities/ProjectileController.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatCycler.h"
#include "core/SpellBase.h"
#include "rules/EntityStats.h"

DESCRIBE(CombatAbilities, ResetMods, ResetButton, Blank, Cocoon);
