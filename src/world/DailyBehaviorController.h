#pragma once
#include "platform/Component.h"

// The day of a townsperson: one place after the other, each for an equal part of the day. It is seen only where its place is of
// the scene's kind, so that a shopkeeper is in the shop by day and in the street at dusk.
class DailyBehaviorController : public Component {
    DESCRIBED(DailyBehaviorController)
    static constexpr int callOrder = 910;           // once SpawnEntites has put everybody where the party left them
    FIELD(Handle<class EntityController>, entityController);
    FIELD(Handle<class DayNightController>, dnController);
    FIELD(List<Handle<class TownsfolkPaths>>, myPaths, newList);
    FIELD(int, currentTimeStep);                    // its place now, the one before, and the next
    FIELD(int, lastTimeStep);                       // the place that was dealt with last
    FIELD(int, previousTimeStep);
    FIELD(int, nextTimeStep);
    FIELD(Vec2, nextTargetLocation);
    FIELD(bool, waitOneCycle);
    FIELD(bool, completedAction);

    // Where it sleeps
    FIELD(Vec3, bedLocation);
    FIELD(float, sleepYOffset);
    FIELD(std::string, bedColor);
    FIELD(bool, bedFlipped);
    FIELD(Handle<Object>, myBed);
    FIELD(bool, isInBed);

    void Created() override;
    void Start() override;
    void Update() override;

    void InitiateLocation();                        // where it is by now, when the party comes
    void HaveIArrived();
    void EnableVisibility();
    void DisableVisibility();
    void ComeOut();                                 // a scene needs whoever is asleep or elsewhere, who then walks on from there
    bool WasIAtADoor() const;
    int FindDifferenceBetweenPoints(int closeListCount) const;      // how far along its way it is by now

    bool IsOfSceneKind(const TownsfolkPaths& place) const;

    // Nobody asks for these.
    void CheckInsideOutside() {}
private:
    void LeaveBed();
    int StepAt(float timeOfDay) const;
    void SetNeighbours();
    void PutAt(Vec3 place);
};
