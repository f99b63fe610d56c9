#pragma once
#include "combat/CombatFrames.h"

// Monsters, allies and heroes on automatic choose for themselves what to do.
class AutomaticTurns : public CombatFrames {
    DESCRIBED(AutomaticTurns, CombatFrames)
    void AutoTurnPhase1();
    void SetUpFillingTargets();
    void RunActionSetup();                              // goes on after a walk
};
