#include "combat/CombatController.h"

DESCRIBE(CombatController);
