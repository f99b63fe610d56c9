#pragma once
#include "combat/CombatSetUp.h"

// The change of turns. Whoever ends a turn advances the order, clears `turnInProgress` and runs a new CycleTurn, kept in
// `combatCycler`.
class CombatTurns : public CombatSetUp {
    DESCRIBED(CombatTurns, CombatSetUp)
    Routine CycleTurn();
    void StartTurnCycle();                              // all of the above but the first
    void IncreaseCycleNum();                            // spends an action; with the last of them the order moves on
    void ForceEndTurn();

    void HookScripts();                                 // takes the next one who can act
    void SetUpScriptConnections();

    // Watches whether anything is left to do in this turn.
    Routine TurnEndAssesser();
    Routine WaitBeforeCycle(float timeToWait, Handle<CombatController> thisCC);
};
