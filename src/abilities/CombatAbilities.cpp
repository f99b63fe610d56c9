#include "abilities/CombatAbilities.h"

DESCRIBE(CombatAbilities);
