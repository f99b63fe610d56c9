#pragma once
#include "platform/Component.h"

class Image;
class PointLight;
class Slider;

// The clock: day and night, rain, the sun and three moons. Time is counted in days: 0 is midnight, 0.5 noon.
class DayNightController : public Component {
    DESCRIBED(DayNightController)
    enum class LocationState { Outdoor, Indoor, Underground, OverWorld };

    FIELD(float, secondsInDay, 450);                            // 10,000,000 in a battle
    FIELD(float, currentTimeOfDay, 0.5f);
    double globalTime = 0;                                      // days since the game began
    double lastGlobalTime = 0;
    double playTime = 0;                                        // real seconds
    FIELD(float, daysPassed, 1);                                // mornings seen, and one
    FIELD(float, timeMultiplier, 1);
    FIELD(bool, dayTime, true);
    FIELD(bool, nightTime);
    FIELD(std::string, dayNightLog, "Day");                     // what everybody was told last
    FIELD(bool, dayMode, true);
    FIELD(bool, oldDayMode, true);
    FIELD(int, cyclerPerDay, 48);                               // steps of a day at which the party heals
    FIELD(int, currentTimeTracker);
    FIELD(int, previousTimeTracker);

    FIELD(LocationState, m_locationState, LocationState::Outdoor);
    FIELD(bool, insideStructure);
    FIELD(bool, underGround);
    FIELD(bool, outside);
    FIELD(bool, overWorld);

    FIELD(float, sunRotation);                                  // from 0 at noon to about 1 at midnight
    FIELD(Handle<PointLight>, sun);                             // the light of the sky
    FIELD(Color, curseColor);                                   // of the sun in a curse, and when it ends
    FIELD(Color, undergroundSunColor);
    FIELD(float, rainIntensity, 1000);
    FIELD(float, rainModulator);
    FIELD(bool, isRaining);

    // What the moons lend to fire, ice and magic
    FIELD(float, gammonFireMult, 1);
    FIELD(float, gammonIceMult, 1);
    FIELD(float, gammonHorizonMult, 1);
    FIELD(float, mialaMagicMult, 1);

    FIELD(List<Handle<class RotationController>>, rotationControllers, newList);        // dials of the sun, Tethrys, Gammon and Miala
    FIELD(List<Handle<class ShopController>>, waitingShops, newList);                   // to be restocked
    FIELD(Handle<Slider>, tirednessMeter);
    FIELD(Handle<Image>, tirednessMeterImg);

    // Townsfolk live by fortieths of the day: how far the present one has gone, from 0 to 1.
    float GetTimeBetweenTimeIncrements() const { return 40 * currentTimeOfDay + 0.5f - HalfEven(40 * currentTimeOfDay); }
    float WorldTime() const;                                    // without the days that were skipped: by it things grow, spoil and are sold
    void SetSceneType(const std::string& sceneState);           // "Outdoor", "Indoor", "Underground" or "OverWorld"
    void SetSunColor();                                         // under the ground, where the sky has no part in it
    void WakeSleepEntities();                                   // every creature by its own rule
};
