#pragma once
#include "combat/CombatDisplay.h"

// What a battle has brought: experience, knowledge of monsters, loot.
class CombatResults : public CombatDisplay {
    DESCRIBED(CombatResults, CombatDisplay)
    Routine CombatResolution();                         // what it has brought; once
};
