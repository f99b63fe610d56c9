#pragma once
#include "combat/HitSpells.h"

// Resolves attacks, abilities and spells into hits and damage. Each family of what it does has a header of its own.
class CombatCalculator : public HitSpells {
    DESCRIBED(CombatCalculator, HitSpells)
};
