#include "combat/CombatPropController.h"

DESCRIBE(CombatPropController);
