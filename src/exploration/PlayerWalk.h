#pragma once
#include "exploration/PlayerState.h"

// How the leader walks: to a place pointed at, one step at a time by keys and stick, or as a scene's script wants it.
class PlayerWalk : public PlayerState {
    DESCRIBED(PlayerWalk, PlayerState)
    // To the tile under the pointer, or to `clickPointFloat` where code has set it. Straight if nothing is in the way.
    void GoToLocation(bool nonClickSystem);
    void MoveInStraightLine();
    void JoyStickDirectionMove(Vec2 direction, bool overrideSpeed);         // in units of the stick: keys give 100 for each axis
    void StopPlayerMovement(bool cameraToo, bool snapCamera);               // on the middle of a tile, or at once
    void TimelineMove(Vec2 clickPointFloat);

    void CheckFlip(float pos1x, float pos2x, bool roundPos);                // turns from the second toward the first
    bool TestForCorners(Vec2 testVec1, Vec2 testVec2);
    void ActivateConstantIdling();
    void PetSetup();
    void RemovePet();
    void ResetLongstride();

    bool IsClickingOff() const;                                             // the scene takes no presses now
    bool WalksToAct() const { return moveToTalk || moveToOpenDoor || moveToExit || moveToStash || moveToTrap || moveToKiosk; }
    void ForgetActions();

protected:
    void FindSpeed();                                                       // of this frame
    void Move();                                                            // and does so
    void TakePathPoints();
    void LookAround();                                                      // lifts the fog
private:
    void FindPath(Vec2 goal, bool nearMode);
    bool SetOut();
    void ResetWalk();
    void LeaveWall();
    std::optional<Vec2> SlideAlongWall(Vec2& direction);
    void CallPet();
};
