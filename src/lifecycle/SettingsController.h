#pragma once
#include "platform/Component.h"

class Slider;

// The player's settings as they are in force now.
class SettingsController : public Component {
    DESCRIBED(SettingsController)
    FIELD(float, masterSoundVolume, 1);             // multiplies every sound
    FIELD(float, directDifficultyScale, 1);         // of monsters' pools and attributes
    FIELD(float, tiredValue, 1);                    // 0: nobody grows tired
    FIELD(int, spawnTimeReducer, 10);               // days until monsters come back; 11: never
    FIELD(float, trueZoomValue, 1);                 // how near the camera is
    FIELD(bool, askLoot);                           // before the party leaves something behind
    FIELD(bool, simplerUI);                         // the interface of small screens
    FIELD(float, dpiValue, 1);                      // scale of the interface
    FIELD(bool, displayHPOnBar);                    // over whoever the pointer rests on in a battle
    FIELD(bool, displayHPAlways);                   // over everybody's life in a battle
    FIELD(bool, mouseWJoystick);                    // the pointer stays in view beside a pad
    FIELD(Handle<Slider>, dpiSlider);
    FIELD(Handle<Slider>, directDifficultySlider);
    FIELD(Handle<Slider>, tiredSlider);
    FIELD(Handle<Slider>, spawnSlider);
    FIELD(Handle<Slider>, combatSpeedSlider);       // its value is the time scale of battles
    FIELD(Handle<Slider>, combatEntrySpeedSlider);  // and this until everybody has come in

    // Take over what the slider shows, remember it and write its label in the player's language.
    void SetDirectDifficultySlider(Handle<Slider> directScale);
    void SetTiredValue(Handle<Slider> tiredScale);
    void SetSpawnValue(Handle<Slider> spawnScale);
    void SetWindowDisplays();
    FIELD(float, masterMusicVolume, 1);
};
