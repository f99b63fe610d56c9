#pragma once
#include "combat/CombatTurns.h"

// A turn may pass without an action, and a battle without a victory.
class CombatDecisions : public CombatTurns {
    DESCRIBED(CombatDecisions, CombatTurns)
    void SkipTurn();
    void DelayTurn(int amountToDelay);                  // behind the next one who lives, whatever the amount
    void ChangeEntityNum(Handle<Object> entityToMove, int amountToDelay);
    void RemoveFromDelayList();

    void CheckFleePosition();                           // from the edge of the field a hero may leave it
    void Flee();

    void DetectBattleEnd();
    void KillAll();                                     // for developers

private:
    struct Place { Handle<Object> entity; Handle<CombatController> fighter; Handle<EntityStats> stats; };
    Place TakeFromOrder(int place) const;
    void PutIntoOrder(int place, const Place& who) const;
    int FirstLiving(int from) const;
    std::string NameOfCurrent() const;
    void HideTurnMarks() const;
    void Stand();
};
