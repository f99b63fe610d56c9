#pragma once
#include "exploration/PlayerState.h"

// How fog lifts around the leader. Lines go out from its tile to a ring of others, and the first bit of fog that each of them
// meets is gone. There are three rings, each with a pass of its own.
class PlayerFog : public PlayerState {
    DESCRIBED(PlayerFog, PlayerState)
    static constexpr float untilFrameEnds = 9999;
    static constexpr Cell leadersTile{9999, 9999, 9999};

    // In real seconds: first the delay, then the interval after each pass. Right after another one it does nothing.
    Routine DetectFog(float timesToRun, float delayTime, float checkInterval, Cell whereToCheckFrom);
    void InstantFogDetection(bool fadeOut, Cell whereToCheckFrom);

protected:
    void LookAround() { Run(DetectFog(3, 0, 0.05f, leadersTile)); }

private:
    void LookToward(Cell offset, bool fadeOut, Cell from);
};
