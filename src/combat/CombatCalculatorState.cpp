/*
 * Defines the calculator's constructor, which leaves each member at its declared default.
 */
#include "combat/CombatCalculator.h"

CombatCalculator::CombatCalculator() = default;
