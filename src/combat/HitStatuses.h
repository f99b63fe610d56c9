#pragma once
#include "combat/HitDeaths.h"

// What a blow may do to its victim besides the damage, a moment after it fell.
class HitStatuses : public HitDeaths {
    DESCRIBED(HitStatuses, HitDeaths)
    Routine CheckForStun(Ref<AbilityBase> ability);                 // by the ability, or else by the weapon
    Routine CheckForRoot();
    Routine CheckForDiminish();
    Routine CheckForFear();
};
