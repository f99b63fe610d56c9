#pragma once
#include "combat/CombatCalculatorState.h"

// Resolves attacks, abilities and spells into hits and damage. Each family of what it does has a header of its own.
class CombatCalculator : public CombatCalculatorState {
    DESCRIBED(CombatCalculator, CombatCalculatorState)
};
