#pragma once
#include "exploration/PlayerWalk.h"

// How the leader walks by keys and stick: one short step, planned anew in every frame. Where a wall is in the way it slides along.
class PlayerSteps : public PlayerWalk {
    DESCRIBED(PlayerSteps, PlayerWalk)
    void JoyStickDirectionMove(Vec2 direction, bool overrideSpeed);     // the longer the direction, the faster; keys give 100 for each axis

private:
    Vec2 Short(Vec2 way) const;
    void ResetWalk();
    void LeaveWall();
    void SetStepSpeed(float push);
    bool SlideAlongWall(Vec2& direction);               // false: there is no way on
    void KeepFeetOffWalls(float up);
    void PlanStep(float up);
};
