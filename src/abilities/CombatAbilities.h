#pragma once
#include "abilities/AbilityPhases.h"

// What all abilities and spells of a battle share, family by family. They themselves stand in files of their own: see
// abilities/AbilityFamily.h.
class CombatAbilities : public AbilityPhases {
    DESCRIBED(CombatAbilities, AbilityPhases)
};
