#pragma once
#include "combat/CombatControllerState.h"

// One combatant on the battle grid. Each family of what it does has a header of its own.
class CombatController : public CombatControllerState {
    DESCRIBED(CombatController, CombatControllerState)
    void ToggleMyHealthBar(bool show);
    void FlipOutliners();                           // as the body is turned
    void DetermineBrute();
};
