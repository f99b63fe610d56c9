#pragma once
#include "combat/CombatTurnEnds.h"

class StatChange;

// The change of turns. Whoever ends a turn advances the order, clears `turnInProgress` and starts the next change.
class CombatTurns : public CombatTurnEnds {
    DESCRIBED(CombatTurns, CombatTurnEnds)
    void StartTurnCycle();                              // its routine is in `combatCycler`
    Routine CycleTurn();
    void IncreaseCycleNum();                            // spends an action; with the last of them the order moves on
    void ForceEndTurn();
    static void ShowIdleBow(CombatController& fighter);         // no arrow on it; other weapons stay as they are

private:
    // The turn that ends
    List<Handle<StatChange>> FindTeleports() const;
    Routine CarryBack(StatChange& teleport);
    void ReleaseHands();
    void AdvancePattern();
    void SnapToTiles();
    void StopEverybody();
    void DealLastingDamage();
    void ForgetTurn();

    // The turn that begins
    void Regenerate();
    bool IsSomebodyAfraid(bool mustStop) const;
    void MeetWards();
    void BuryStragglers();
    void MarkTurn();
    void GiveSteps();
    void ShowOptions();
    void HandOver();
    void PointPadAtTarget();
};
