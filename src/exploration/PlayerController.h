#pragma once
#include "exploration/PlayerState.h"

// The leader of the party on the way through a scene.
class PlayerController : public PlayerState {
    DESCRIBED(PlayerController, PlayerState)
    static constexpr int callOrder = -10;           // before the creatures: they count on what the leader did in this frame
};
