#pragma once
#include "world/EntityMoves.h"

// What a creature notices and how it takes it: it sees the party and follows it, sleeps and wakes, is afraid, hides, turns to stone.
class EntitySenses : public EntityMoves {
    DESCRIBED(EntitySenses, EntityMoves)

    // ---- Seeing
    bool SpotCheck(EntityController& spotTarget);                   // one try; true: it is noticed
    void CalulateHideValue(bool asPlayer);                          // how hard this one is to notice
    void AddInterestMarker(const std::string& markerName);          // over its head, in place of the last; the same again takes it away

    // ---- After the party
    Routine InitiatePursuitAttention(std::string markerName, bool ignoreLvl);       // those too weak think better of it
    void InitiatePursuit(Vec3 targetLoc, bool isPursuing);

    // ---- Sleep. Its clips call EndOFAwaken, EndOfGoToSleep and SleepAfterIdle.
    void WakeUp();
    void PutToSleep();
    void CheckForRandomSleepWake();
    Routine BecomeNoticedAfterAwake();
    Routine ToggleEnhanceLight(bool toggleValue, float waitTime);
    void EndOFAwaken();
    void EndOfGoToSleep();
    void SleepAfterIdle();

    // ---- Fear, hiding, stone
    Routine TemporaryFear(float fearToAdd, float timeToBeAfraid);
    void SetFleeLevels();                                           // from what distance on it runs away
    void ToggleStealth(bool playSound);
    void ToggleStealth2() { ToggleStealth(false); }
    bool CheckPetrifiedState();
};
