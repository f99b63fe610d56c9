#pragma once
#include "world/EntityLooks.h"

// How a creature gets about: along a way over the tiles, a few steps anywhere, behind the leader, to the places of its day.
//
// `movementList` holds a way from its goal, at 0, back to the first step; `walkCounter` is the next point of it, -1 after the last.
class EntityMoves : public EntityLooks {
    DESCRIBED(EntityMoves, EntityLooks)
    bool GoToLocation(Vec3 goTohere);               // false: there is no way
    Routine MoveEntity(Vec3 moveDirection);         // wanders a little that way
    void TimelineMove(Vec2 clickPointFloat);        // as a scene's script wants it
    void StopMovement();

    // By its day's schedule
    Routine GoToDailyLocation();
    void CheckDailyPosition();
    void InitiateDailyAction();
    void GenerateSleeper(Vec3 XYZLoc, const std::string& bedColor, bool flipped);       // z: 1, or -1 for a bed the other way round

    void BeginMoveSpecialized(Vec3 goTohere, float delayTime, bool destroyIfFailed);
    Routine GoToLocationSpecailzed(Vec3 goTohere, float delayTime, bool destroyIfFailed);

    void FollowPlayer();                            // takes the leader's own way
    void FollowPlayerX();                           // as a pet does

protected:
    void TakeNextPoint();
    bool SetOut();                                  // on the way just found; false if it has no second point
    void FindWay(Vec3 from, Vec3 to, bool avoids);
private:
    Vec3 RoundedPlace() const;
    void LeaveWall();
    void PlanStraightOrAround(Vec3 goal, bool avoids);
};
