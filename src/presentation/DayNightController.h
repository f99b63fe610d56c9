#pragma once
#include "platform/World.h"

class Image;
class PointLight;
class Slider;

// The clock: time passes while the party explores, and with it come day and night, rain, the sun and three moons. There is one
// for the whole run of the game.
class DayNightController : public Component {
    DESCRIBED(DayNightController)

    // ---- DayNightState.cpp
    // What the clock knows. Time is counted in days: 0 is midnight, 0.5 noon.
    enum class LocationState { Outdoor, Indoor, Underground, OverWorld };
    static ClassWide<bool> dayNightExists;

    FIELD(float, secondsInDay, 450);                            // 10,000,000 in a battle
    FIELD(float, currentTimeOfDay, 0.5f);
    double globalTime = 0;                                      // days since the game began
    double lastGlobalTime = 0;                                  // the last that was a number
    double playTime = 0;                                        // real seconds
    std::int64_t systemTime = 0;                                // of the device, in milliseconds since 1970
    FIELD(float, daysPassed, 1);                                // mornings seen, and one
    FIELD(float, timeMultiplier, 1);
    FIELD(bool, dayTime, true);
    FIELD(bool, nightTime);
    FIELD(std::string, dayNightLog, "Day");                     // what everybody was told last
    FIELD(bool, dayMode, true);                                 // for the fog: how far the party sees
    FIELD(bool, oldDayMode, true);
    FIELD(int, cyclerPerDay, 48);                               // steps of a day at which the party heals
    FIELD(int, currentTimeTracker);
    FIELD(int, previousTimeTracker);

    // Where the party is
    FIELD(LocationState, m_locationState, LocationState::Outdoor);
    FIELD(bool, insideStructure);
    FIELD(bool, underGround);
    FIELD(bool, outside);
    FIELD(bool, overWorld);

    // The sun
    FIELD(Handle<PointLight>, sun);                             // the light of the sky
    FIELD(Handle<Object>, proxySun);                            // turns with the day
    FIELD(float, upDownAngle, -10);                             // of that turn, in degrees
    FIELD(float, sunRotation);                                  // from 0 at noon to about 1 at midnight
    FIELD(Handle<class GradientGenerator>, sunGradient);
    FIELD(Color, curseColor);                                   // of the sun in a curse, and when it ends
    FIELD(Color, undergroundSunColor);
    FIELD(Handle<PointLight>, shadowingLight);                  // goes with the leader
    FIELD(Handle<Object>, shadowingLightObj);
    FIELD(float, mainLightVariance);                            // its strength, before the sun outshines it
    FIELD(float, sunReducer, 6);
    FIELD(float, lightSpellAlphaAtStart);                       // of the halo that the light spell shows

    // Rain
    FIELD(float, rainIntensity, 1000);                          // drops a second, once it pours
    FIELD(float, rainModulator, 1);                             // what it leaves of the sun
    FIELD(bool, isRaining);

    // The moons, and what they lend to fire, ice and magic
    FIELD(List<Handle<class RotationController>>, rotationControllers, newList);        // dials of the sun, Tethrys, Gammon and Miala
    FIELD(List<Handle<Object>>, moonGems, newList);                                     // of Miala, Gammon and Tethrys
    FIELD(float, sunDialDistance);                              // how large the dials are in the simpler interface
    FIELD(float, test1, 1);
    FIELD(float, gammonFireMult, 1);
    FIELD(float, gammonIceMult, 1);
    FIELD(float, gammonHorizonMult, 1);
    FIELD(float, mialaMagicMult, 1);

    // On the interface
    FIELD(Handle<Image>, sundialSun);
    FIELD(Color, sundialDayColor);
    FIELD(Color, sundialDuskDawnColor);
    FIELD(Color, sundialNightColor);
    FIELD(Handle<Slider>, tirednessMeter);
    FIELD(Handle<Image>, tirednessMeterImg);

    FIELD(Handle<class PartyController>, partyController);
    FIELD(Handle<class PlayerController>, playerController);
    FIELD(Handle<class ToggleLight>, toggleLight);
    FIELD(List<Handle<class ShopController>>, waitingShops, newList);                   // to be restocked

    float WorldTime() const;                                    // without the days that were skipped: by it things grow, spoil and are sold

    // ---- DayNightSky.cpp
    // Sun and rain, as the hour and the place have them.
    void UpdateSun();                                           // every frame: its place and its strength
    void ColorSky();                                            // every frame: its colour, there and on the dial
    void SetLight();                                            // the same, and the strength of the light that goes with the leader
    void SetSunColor();                                         // under the ground, where the sky has no part in it
    Routine TransitionSunColor(Color target, float progressTime);       // over so many seconds

    // The hour moves toward another one, ever faster, and goes on from there. It never passes midnight.
    Routine RapidTimeShift(float progressTime, float speed);

    void CheckRain();                                           // every frame
    void SetRain();                                             // the dice fall: it may rain for some minutes

    // ---- DayNightController.cpp
    void Created() override;
    void Start() override;
    void Update() override;

    void SetSceneType(const std::string& sceneState);           // "Outdoor", "Indoor", "Underground" or "OverWorld"
    void WakeSleepEntities();                                   // every creature by its own rule
    void ResetDayDependantTraits();                             // what lasts until day or night, ends
    void SetTirednessMeter();
    void MoveDials();                                           // to where the sun and the moons stand

    // Townsfolk live by fortieths of the day: how far the present one has gone, from 0 to 1.
    float GetTimeBetweenTimeIncrements() const { return 40 * currentTimeOfDay + 0.5f - HalfEven(40 * currentTimeOfDay); }

    // Nobody asks for these.
    FIELD(float, preventDoubleEvent);                           // real seconds until the same key counts again

private:
    // ---- DayNightSky.cpp
    void Sound(int kind, float volume);

    // ---- DayNightController.cpp
    int StepNow() const { return int(HalfEven(currentTimeOfDay * float(cyclerPerDay))); }
    void TellDayFromNight();
    void Begin(bool day);
    void ChooseFogRing();
    void Advance();
    void CountSteps();
    void Step();
    void RestockShops();
};
