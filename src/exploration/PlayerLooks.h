#pragma once
#include "exploration/PlayerSteps.h"

// The leader's place in the picture, and what must match its present frame: torch, mask and outline.
class PlayerLooks : public PlayerSteps {
    DESCRIBED(PlayerLooks, PlayerSteps)
    void SetCharacterLayer();

protected:
    void MatchOutline();
    void MatchFrame();
    void PlaceTorch();

    // Brutes are drawn larger than they are: between two frames of the game they have their own size again.
    void GrowBrutes();
    void ShrinkBrutes();
};
