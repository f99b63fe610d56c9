#pragma once
#include "combat/CombatNext.h"

// A turn ends by itself when its combatant has nothing left to do.
class CombatTurnEnds : public CombatNext {
    DESCRIBED(CombatTurnEnds, CombatNext)
    // Looks a hundred times a second. Each turn has its own; only one is at work.
    Routine TurnEndAssesser();
    Routine WaitBeforeCycle(float timeToWait, Handle<CombatController> thisCC);         // it taunts, as it could still walk

private:
    enum class Failure { None, TurnEnds, GoesOn };
    void EndTurn();
    Failure AssessFailure();
};
