#pragma once
#include "platform/Component.h"

// Resolves attacks and spells into hits and damage.
class CombatCalculator : public Component {
    DESCRIBED(CombatCalculator)
};
