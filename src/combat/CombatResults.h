#pragma once
#include "combat/CombatAim.h"

// What a battle has brought: experience, knowledge of monsters, loot.
class CombatResults : public CombatAim {
    DESCRIBED(CombatResults, CombatAim)
    Routine CombatResolution();                         // what it has brought; once
};
