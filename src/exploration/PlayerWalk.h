#pragma once
#include "exploration/PlayerTrail.h"

// How the leader walks: to a place pointed at, or where a scene's script wants it. Walks go straight, or from point to point of a
// way over the tiles.
class PlayerWalk : public PlayerTrail {
    DESCRIBED(PlayerWalk, PlayerTrail)
    // To the tile under the pointer, or to `clickPointFloat` where code has set it. Whoever wants the leader to act there sets
    // one of the moveTo… flags with its target before, and is pressed when the leader arrives.
    void GoToLocation(bool nonClickSystem);
    void MoveInStraightLine();                                      // to `clickPointFloat`, whatever is in the way
    void TimelineMove(Vec2 clickPoint);
    void StopPlayerMovement(bool cameraToo, bool snapCamera);       // on the middle of a tile, or at once

    void CheckFlip(float pos1x, float pos2x, bool roundPos);        // turns from the second toward the first
    bool TestForCorners(Vec2 testVec1, Vec2 testVec2);
    void ActivateConstantIdling();
    void PetSetup();
    void RemovePet();
    void ResetLongstride();

    bool WalksToAct() const { return moveToTalk || moveToOpenDoor || moveToExit || moveToStash || moveToTrap || moveToKiosk; }
    void ForgetActions();

protected:
    void FindSpeed();                                               // of this frame
    float WalkingSpeed(float slowest) const;
    void WalkOn();                                                  // one frame's way
    bool SetOut();                                                  // on the way just found; false if it ends where it begins
    void CallPet();
    void FeelGround();

private:
    bool IsWayClear() const;
    void WalkAround();
    void FindWay(bool nearMode);
    void Move();
    void MoveTorchlight();
    void LookAtCorner();
    void TakeNextPoint();
    void Rest();
};
