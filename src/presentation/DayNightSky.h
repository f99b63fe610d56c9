#pragma once
#include "presentation/DayNightState.h"

// Sun and rain, as the hour and the place have them.
class DayNightSky : public DayNightState {
    DESCRIBED(DayNightSky, DayNightState)
    void UpdateSun();                                           // every frame: its place and its strength
    void SetLight();                                            // its colour, and the strength of the light that goes with the leader
    void SetSunColor();                                         // under the ground, where the sky has no part in it
    Routine TransitionSunColor(Color target, float progressTime);       // over so many seconds

    // The hour moves toward another one, ever faster, and stays there while the clock stands. It never passes midnight.
    Routine RapidTimeShift(float progressTime, float speed);

    void CheckRain();                                           // every frame
    void SetRain();                                             // the dice fall: it may rain for some minutes

private:
    void Sound(int kind, float volume);
};
