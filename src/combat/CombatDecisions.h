#pragma once
#include "combat/CombatTurns.h"

// A turn may end without an action, and a battle without a victory.
class CombatDecisions : public CombatTurns {
    DESCRIBED(CombatDecisions, CombatTurns)
    void SkipTurn();
    void DelayTurn(int amountToDelay);                  // behind the next one who lives, whatever the amount
    void ChangeEntityNum(Handle<Object> entityToMove, int amountToDelay);
    void RemoveFromDelayList();

    void CheckFleePosition();                           // at the edge of the field a hero may leave it
    void Flee();

    void DetectBattleEnd();
    void KillAll();                                     // for developers
};
