#pragma once
#include "presentation/DayNightSky.h"

// The clock: time passes while the party explores, and with it come day and night, rain, the sun and three moons. There is one
// for the whole run of the game.
class DayNightController : public DayNightSky {
    DESCRIBED(DayNightController, DayNightSky)
    void Created() override;
    void Start() override;
    void Update() override;

    void SetSceneType(const std::string& sceneState);           // "Outdoor", "Indoor", "Underground" or "OverWorld"
    void WakeSleepEntities();                                   // every creature by its own rule
    void ResetDayDependantTraits();                             // what lasts until day or night, ends
    void SetTirednessMeter();

    // Townsfolk live by fortieths of the day: how far the present one has gone, from 0 to 1.
    float GetTimeBetweenTimeIncrements() const { return 40 * currentTimeOfDay + 0.5f - HalfEven(40 * currentTimeOfDay); }

private:
    int StepNow() const { return int(HalfEven(currentTimeOfDay * float(cyclerPerDay))); }
    void MoveDials();
    void TellDayFromNight();
    void Begin(bool day);
    void ChooseFogRing();
    void Advance();
    void CountSteps();
    void Step();
    void RestockShops();
};
