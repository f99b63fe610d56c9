#pragma once
#include "combat/CombatCyclerState.h"

// The battle, from the loading of its arena until the party has left it. Each family of what it does has a header of its own.
class CombatCycler : public CombatCyclerState {
    DESCRIBED(CombatCycler, CombatCyclerState)
    void AssessAvailablePositions(Handle<CombatController> cC, int moveCountOffset);           // only for whose turn it is
    void UpdateMonsterSlider(EntityStats& stats);
};
