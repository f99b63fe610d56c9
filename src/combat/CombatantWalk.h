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
};
