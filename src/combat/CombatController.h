#pragma once
#include "combat/CombatantLooks.h"

// One combatant on the battle grid. Each family of what it does has a header of its own.
class CombatController : public CombatantLooks {
    DESCRIBED(CombatController, CombatantLooks)
    void ToggleMyHealthBar(bool show);
    void ReEnable();                                // its first steps once more, for another battle
    void EndAttackAnimation(CombatController& cC);
    void DetermineStance();
    void ToggleStanceOn();
    void ToggleStanceOff();
};
