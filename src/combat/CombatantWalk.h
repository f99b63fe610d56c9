#pragma once
#include "combat/CombatantStances.h"

// How a combatant walks: tile by tile along `movementList`, with what each step does to it.
class CombatantWalk : public CombatantStances {
    DESCRIBED(CombatantWalk, CombatantStances)
    static constexpr float pressedTile = 10000;

    // Sets out to the nearest tile, as far as its steps reach. `pressedTile` stands for the tile under the pointer, or under the frame
    // of keys and pads.
    void GoToLocation(bool testRun, float pointX, float pointY);
    bool DoMoveEffects();                           // of one step; true: it died of them
    void CheckStepLanding();
    Routine ShowMovePositions(float delay, int moveCountOffset);        // marks again what it can reach; kept in `showMovePositions`
    Routine FadeWater();
    void ResetColliders();

protected:
    void Wade();
    bool Walk();                                    // one frame on its way, or at rest. False: there is no life left in it.
    void TakePressedPoint();
    void DisarmSkip();                              // the next press on it does not skip its turn
    bool IsItsTurn() const;
    bool PlaysItself() const;
    bool IsOwnTile(Vec2 tile) const { return tile == HalfEven(Vec2(object.Position())); }

private:
    bool FindWay(bool testRun);
    void SetOut();
    void StayHere();
    void RefreshMoves(float delay);

    bool StandOnTile();
    void TakeStep();
    void FollowWalk();
    void Arrive();
    void ArriveOnTurn();
    void ArriveOnField();
    void CarryWards() const;    Routine wading_;
};
