#include "combat/CombatCalculatorState.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/WeaponController.h"
#include "core/GameVariables.h"
#include "core/SpellBase.h"
#include "exploration/PartyController.h"
#include "platform/Animator.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "rules/Leveler.h"
#include "text/MessageQueuer.h"
#include "ui/UIController.h"

DESCRIBE(CombatCalculatorState);

CombatCalculatorState::CombatCalculatorState() = default;
