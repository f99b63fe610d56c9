/*
 * Turns slider positions into the values in force, remembers them as preferences and writes their
 * labels. SetSliders puts the remembered values back on the sliders and then runs the same setters
 * that take a change from the player, so both ways end in the same state. The volumes hang
 * together: the master setter runs those for sound and music again, since both multiply by
 * masterVolume. Each slider setter does nothing when it is given no slider.
 */
#include "lifecycle/SettingsController.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "lifecycle/Database.h"
#include "platform/AudioSource.h"
#include "platform/Device.h"
#include "platform/Input.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "platform/Preferences.h"
#include "platform/Widgets.h"
#include "presentation/CameraController.h"
#include "presentation/MusicController.h"
#include "presentation/ToggleLight.h"
#include "text/LocalizationHelper.h"
#include "ui/HelpWindow.h"
#include "ui/UIController.h"
#include "world/SceneController.h"
#include "world/SpawnController.h"
#include "world/SpawnEntites.h"

using LocalizationHelper::Say;

DESCRIBE(SettingsController, SetMasterVolume, SetSoundFXVolume, SetMusicVolume, SetDPI, SetFramerate, SetZoom, SetCombatSpeed, SetEntryCombatSpeed,
         SetDirectDifficultySlider, SetTiredValue, SetSpawnValue, Toggle, FollowInfoSequence, ToggleWindowed, ToggleResolutionMode, SetWindowSize,
         ApplyWindowMode);

namespace {

void Write(const Handle<Label>& label, const std::string& text) { if (label) label->text = text; }
// Rounded to a whole number before it is written: 0.333 gives 33%.
std::string Percent(float part) { return NumberText(HalfEven(part * 100)) + "%"; }

// The slider comes to rest on a whole step.
float Keep(Slider& slider, const char* key, float step = 0) {
    // With a step of 0.5, a slider at 1.3 gives 2.6, rounds to 3 and rests on 1.5. A step of 0
    // leaves the slider where it is, which also keeps the division from meeting a zero.
    if (step > 0) slider.SetValueQuietly(HalfEven(slider.value / step) * step);
    Preferences::SetFloat(key, slider.value);
    return slider.value;
}

// What is kept may count in other units than the slider.
struct Remembered { const char* key; Handle<Slider> SettingsController::*slider; void (SettingsController::*take)(Handle<Slider>); int unit = 1; };
// The frame rate slider counts steps of this size: position 2 stands for 60 frames a second.
constexpr int framesAStep = 30;
// Each key must be the one its setter writes, or the player's choice would not come back. The unit
// is needed where the setter stores something other than the slider's position, as SetFramerate
// does.
constexpr Remembered sliders[] = {
    {"MasterVolume", &SettingsController::masterVSlider, &SettingsController::SetMasterVolume},
    {"SoundFXVolume", &SettingsController::sfxSlider, &SettingsController::SetSoundFXVolume},
    {"MusicVolume", &SettingsController::musicSlider, &SettingsController::SetMusicVolume},
    {"DPIFactor", &SettingsController::dpiSlider, &SettingsController::SetDPI},
    {"FrameRate", &SettingsController::framerateSlider, &SettingsController::SetFramerate, framesAStep},
    {"ZoomRate", &SettingsController::zoomSlider, &SettingsController::SetZoom},
    {"CombatSpeed", &SettingsController::combatSpeedSlider, &SettingsController::SetCombatSpeed},
    {"CombatEntrySpeed", &SettingsController::combatEntrySpeedSlider, &SettingsController::SetEntryCombatSpeed},
    {"DirectDifficultyScale", &SettingsController::directDifficultySlider, &SettingsController::SetDirectDifficultySlider},
    {"TiredValue", &SettingsController::tiredSlider, &SettingsController::SetTiredValue},
    {"SpawnValue", &SettingsController::spawnSlider, &SettingsController::SetSpawnValue},
};

} // namespace

// A setting that was never stored falls back to what its slider shows, counted in stored units: a
// frame rate slider at 2 offers 60 as the default, which divides back to 2.
void SettingsController::SetSliders() {
    // First all of them: some look at others.
    for (const Remembered& each : sliders)
        if (const Handle<Slider> slider = this->*each.slider)
            slider->SetValueQuietly(Preferences::GetFloat(each.key, slider->value * float(each.unit)) / float(each.unit));
    // Needs a loop of its own. SetMasterVolume also stores the sound and music sliders, so in a
    // single loop it would write their positions from the scene over the remembered values before
    // those were read.
    for (const Remembered& each : sliders) if (this->*each.slider) (this->*each.take)(this->*each.slider);
    ShowSwitches();
    // Taken here and not in Toggle, which compares the switch with this value to tell whether a
    // restart is due.
    simplerUI = IsOn("NoUIOutline");
    RestoreWindow();
}

// ---- Sound

void SettingsController::SetMasterVolume(Handle<Slider> masterVolMult) {
    if (!masterVolMult) return;
    masterVolume = Keep(*masterVolMult, "MasterVolume");
    Write(masterVText, Percent(masterVolume));
    // Both products contain masterVolume, so they are worked out again once it has changed: master
    // 0.5 and music 0.8 put 0.4 in force.
    SetSoundFXVolume(sfxSlider);
    SetMusicVolume(musicSlider);
}

void SettingsController::SetSoundFXVolume(Handle<Slider> sfxVolMult) {
    if (!sfxVolMult) return;
    const float volume = Keep(*sfxVolMult, "SoundFXVolume");
    masterSoundVolume = volume * masterVolume;
    if (const Handle<ToggleLight> camp = Tracker::ST->toggleLight) camp->MatchFireVolume();
    // The label tells the slider's own share, not the product: at 0.5 under a master of 0.5 it
    // says 50%, while 0.25 is in force.
    Write(sfxText, Percent(volume));
}

// Heard at once: the music itself would only fade towards it.
void SettingsController::SetMusicVolume(Handle<Slider> musicVolMult) {
    if (!musicVolMult) return;
    const float volume = Keep(*musicVolMult, "MusicVolume");
    masterMusicVolume = volume * masterVolume;
    Write(musicText, Percent(volume));
    const Handle<Database> saved = Tracker::ST->database;
    if (saved && saved->introAudioSource) saved->introAudioSource->volume = masterMusicVolume;      // of the title
    const Handle<SceneController> scene = SceneController::sceneController;
    const Handle<MusicController> music = scene ? scene->musicController : nullptr;
    if (!music) return;
    // Each source is scaled from its own target, so two sources keep their proportion to each
    // other, and one with a target of 0 stays silent. A target of 0.5 under a music volume of 0.4
    // gives 0.2.
    if (music->source1) music->source1->volume = music->source1TargetV * masterMusicVolume;
    if (music->source2) music->source2->volume = music->source2TargetV * masterMusicVolume;
}

// ---- The picture

// In eighths, and told as the density for which the interface would be drawn so large.
void SettingsController::SetDPI(Handle<Slider> dpiMult) {
    if (!dpiMult) return;
    static constexpr float usual = 400;
    // A slider at 1.1 is 8.8 eighths, rests on 1.125 and reads 450 DPI.
    Write(dpiText, NumberText(Keep(*dpiMult, "DPIFactor", 0.125f) * usual) + " DPI");
    Run(SizeInterface(dpiMult));
}

// The knob would run away from the pointer that drags it.
Routine SettingsController::SizeInterface(Handle<Slider> dpiMult) {
    while (Input::IsHeld(KeyCode::Mouse0)) co_await EndOfFrame;
    // Read after the wait, so it is the place where the knob was let go. A drag may start this
    // routine many times over, and all of them then set the same size.
    Canvas::size = dpiMult->value;
    if (const Handle<UIController> shown = Tracker::ST->uiController) shown->MeasureCanvas();
}

void SettingsController::SetFramerate(Handle<Slider> framerateMult) {
    if (!framerateMult) return;
    // A slider at 1.8 rounds to step 2: the knob goes to 2, while the preference, the label and
    // the device get 60.
    const int frames = framesAStep * int(HalfEven(framerateMult->value));
    framerateMult->SetValueQuietly(float(frames / framesAStep));
    Preferences::SetInt("FrameRate", frames);
    Write(framerateText, std::to_string(frames));
    Device::frameRate = frames;
}

// ---- Battles and the world

static std::string Times(float factor) { return NumberText(factor) + "x"; }

void SettingsController::SetCombatSpeed(Handle<Slider> speedMult) { if (speedMult) Write(combatSpeedText, Times(Keep(*speedMult, "CombatSpeed", 0.5f))); }
void SettingsController::SetEntryCombatSpeed(Handle<Slider> speedMult) { if (speedMult) Write(combatEntrySpeedText, Times(Keep(*speedMult, "CombatEntrySpeed", 0.5f))); }

void SettingsController::SetDirectDifficultySlider(Handle<Slider> directScale) {
    if (!directScale) return;
    constexpr const char* names[] = {"Easy", "Normal", "Hard", "Brutal", "Horrifying", "Nightmare"};
    directDifficultyScale = Keep(*directScale, "DirectDifficultyScale", 0.5f);
    // Names begin at 0.5 and go up by halves: 0.5 is Easy, 1 is Normal and 3 is Nightmare. The
    // range check keeps a slider with wider limits from reading past the names.
    if (const int name = int(directDifficultyScale * 2) - 1; name >= 0 && name < 6) Write(directDifficultyText, Say(names[name]));
}

void SettingsController::SetTiredValue(Handle<Slider> tiredScale) {
    if (!tiredScale) return;
    constexpr const char* names[] = {"None", "Normal", "Difficult", "Inhumane"};
    tiredValue = Keep(*tiredScale, "TiredValue", 0.5f);
    if (Camps()) Tracker::ST->toggleLight->ShowRecovery();
    if (const int name = int(tiredValue); float(name) == tiredValue && name >= 0 && name < 4) Write(tiredText, Say(names[name]));
}

void SettingsController::SetSpawnValue(Handle<Slider> spawnScale) {
    if (!spawnScale) return;
    constexpr int never = 11;
    spawnTimeReducer = int(Keep(*spawnScale, "SpawnValue", 1));
    Write(spawnText, spawnTimeReducer == never ? Say("Off") : LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", "Days", "{0} days", {std::to_string(spawnTimeReducer)}));
    const Handle<SceneController> scene = SceneController::sceneController;
    // The last position, 11, is handed on as 0, while spawnTimeReducer itself keeps the 11. Any
    // other number of days goes through unchanged.
    if (scene && scene->spawnEntities && scene->spawnEntities->spawnController) scene->spawnEntities->spawnController->newDungeonSpawnInterval = spawnTimeReducer == never ? 0 : spawnTimeReducer;
}

// Text that cannot be read as a whole number leads to card 0.
void SettingsController::FollowInfoSequence(const std::string& toFollow) { Shown().alertScroll->Get<HelpWindow>()->ShowCard(ReadWhole(toFollow).value_or(0)); }

void SettingsController::SetZoom(Handle<Slider> zoomMult) {
    if (!zoomMult) return;
    zoomValue = Keep(*zoomMult, "ZoomRate", 1);
    Write(zoomText, NumberText(zoomValue));
    // Each step takes away an eighth: zoom 1 gives 1, zoom 3 gives 0.75 and zoom 4 gives 0.625.
    trueZoomValue = 1 - 0.125f * (zoomValue - 1);
    if (!zoomMult->object.IsActiveInScene()) return;            // when the game begins, the first place sees to it
    if (const Handle<CameraController> camera = Tracker::ST->cameraController; camera && !camera->cameraIsZoomed) camera->ZoomToNewPositionInstant(trueZoomValue);
}
