#pragma once
#include "platform/Component.h"

class Image;
class Label;
class Slider;

// The player's settings as they are in force now, and the page that changes them. What is changed is written when the menu
// closes. A setting that was never changed is what its control shows in the scene; without a control it keeps the value given here.
class SettingsController : public Component {
    DESCRIBED(SettingsController)
    FIELD(float, masterVolume, 1);                  // in both of the next
    FIELD(float, masterSoundVolume, 1);             // multiplies every sound
    FIELD(float, masterMusicVolume, 1);
    FIELD(float, masterWindowSize, 1);              // of 1920 x 1080, or of the display
    FIELD(float, directDifficultyScale, 1);         // of monsters' pools and attributes
    FIELD(float, tiredValue, 1);                    // 0: nobody grows tired
    FIELD(int, spawnTimeReducer, 10);               // days until monsters come back; 11: never
    FIELD(float, zoomValue, 1);                     // 1 to 4
    FIELD(float, trueZoomValue, 1);                 // how near the camera is
    FIELD(bool, askLoot);                           // before the party leaves something behind
    FIELD(bool, simplerUI);                         // the interface of small screens
    FIELD(float, dpiValue, 1);                      // scale of the interface
    FIELD(bool, displayHPOnBar);                    // over whoever the pointer rests on in a battle
    FIELD(bool, displayHPAlways);                   // over everybody's life in a battle; never both
    FIELD(bool, mouseWJoystick);                    // the pointer stays in view beside a pad

    FIELD(Handle<Slider>, masterVSlider);
    FIELD(Handle<Slider>, sfxSlider);
    FIELD(Handle<Slider>, musicSlider);
    FIELD(Handle<Slider>, dpiSlider);
    FIELD(Handle<Slider>, framerateSlider);         // in steps of 30 pictures a second
    FIELD(Handle<Slider>, windowSlider);
    FIELD(Handle<Slider>, zoomSlider);
    FIELD(Handle<Slider>, directDifficultySlider);
    FIELD(Handle<Slider>, tiredSlider);
    FIELD(Handle<Slider>, spawnSlider);
    NEEDED(Handle<Slider>, combatSpeedSlider);      // its value is the time scale of battles
    FIELD(Handle<Slider>, combatEntrySpeedSlider);  // and this until everybody has come in

    // What the sliders stand at, in words
    FIELD(Handle<Label>, masterVText);
    FIELD(Handle<Label>, sfxText);
    FIELD(Handle<Label>, musicText);
    FIELD(Handle<Label>, dpiText);
    FIELD(Handle<Label>, framerateText);
    FIELD(Handle<Label>, windowText);
    FIELD(Handle<Label>, zoomText);
    FIELD(Handle<Label>, combatSpeedText);
    FIELD(Handle<Label>, combatEntrySpeedText);
    FIELD(Handle<Label>, directDifficultyText);
    FIELD(Handle<Label>, tiredText);
    FIELD(Handle<Label>, spawnText);
    FIELD(Handle<Label>, screenStateText);

    FIELD(Handle<Object>, page);                    // where the switches stand
    FIELD(Handle<Image>, resNativeButton);          // the mark of a window as large as the display allows
    FIELD(Handle<Object>, restartNotice2);          // beside a switch that counts from the next start
    FIELD(Handle<Object>, applyButton);             // while the window is not yet as it was chosen

    // Take over what the slider shows, remember it and write its label in the player's language.
    void SetMasterVolume(Handle<Slider> masterVolMult);
    void SetSoundFXVolume(Handle<Slider> sfxVolMult);
    void SetMusicVolume(Handle<Slider> musicVolMult);
    void SetDPI(Handle<Slider> dpiMult);            // how large the interface is drawn
    void SetFramerate(Handle<Slider> framerateMult);
    void SetZoom(Handle<Slider> zoomMult);
    void SetCombatSpeed(Handle<Slider> speedMult);
    void SetEntryCombatSpeed(Handle<Slider> speedMult);
    void SetDirectDifficultySlider(Handle<Slider> directScale);
    void SetTiredValue(Handle<Slider> tiredScale);
    void SetSpawnValue(Handle<Slider> spawnScale);

    // Whatever the switches in SettingsSwitches.cpp name. The buttons that call this are marked while theirs is on.
    void Toggle(const std::string& preference);
    static bool IsOn(std::string_view preference);  // as the player chose, or as it is at first

    // Choose; the screen changes with ApplyWindowMode
    void ToggleWindowed();
    void ToggleResolutionMode();
    void SetWindowSize(Handle<Slider> sizePercent);
    void ApplyWindowMode();
    void SetWindowDisplays();                       // says which mode is in force

    void FollowInfoSequence(const std::string& toFollow);           // the help card of that number explains an option

    void SetSliders();                              // brings back what was remembered
    void Start() override { SetSliders(); }
    void Update() override;
    std::string Problem(const Object* bearer) const override;

private:
    static Routine SizeInterface(Handle<Slider> dpiMult);
    void ShowSwitches();
    void ShowWindowed(const char* mode) const;
    Vec2 WindowSize() const;
    void RestoreWindow();
    bool isSilenced_ = false;
};
