#pragma once
#include "exploration/PlayerState.h"

// The leader of the party on the way through a scene.
class PlayerController : public PlayerState {
    DESCRIBED(PlayerController, PlayerState)
    static constexpr int callOrder = -10;           // before the creatures: they count on what the leader did in this frame

    // Clears the fog around a tile so many times: first after `delayTime` seconds, then every `checkInterval` (9999: at the end of
    // the frame). The tile (9999, 9999, 9999) is the leader's own.
    Routine DetectFog(float timesToRun, float delayTime, float checkInterval, Cell whereToCheckFrom);
};
