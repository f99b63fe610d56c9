/*
 * Holds the DESCRIBE that goes with DESCRIBED in the class.
 */
#include "combat/CombatCalculator.h"

DESCRIBE(CombatCalculator);
