#pragma once
#include "combat/TargetChoice.h"

// Walks to where the target can be hit, if it cannot be hit from here.
class AutomaticMoves : public TargetChoice {
    DESCRIBED(AutomaticMoves, TargetChoice)
    bool DetermineMoveNeed();
    void PrepareToMoveToTarget();                       // the others stand in the way
    void MoveToOpenTile();                              // where it could attack from; RunActionSetup goes on after the walk

protected:
    void GiveUpTurn();                                  // the watch ends it at once

private:
    bool MustHandBack() const;
    void StrikeFromHere();
    void DropAction();
    void ChooseTile();
    void MarkUnreachable();
    void TryNextTarget();
};
