#include "combat/CombatCycler.h"

DESCRIBE(CombatCycler);
