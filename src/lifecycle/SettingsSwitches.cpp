#include "lifecycle/SettingsController.h"
#include "platform/AudioSource.h"
#include "platform/Display.h"
#include "platform/Graphic.h"
#include "platform/Input.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/Preferences.h"
#include "platform/Values.h"
#include "platform/Widgets.h"
#include "text/LocalizationHelper.h"

namespace {

struct Switch { const char* key; bool isOnAtFirst; Handle<Image> SettingsController::*mark; bool SettingsController::*flag; };
constexpr Switch autoSave{"AutoSave", true, &SettingsController::autoSaveImage, nullptr}, combatText{"CombatText", true, &SettingsController::combatTextSprite, nullptr},
    lifeOnBar{"DisplayHPOnBar", false, &SettingsController::hpOnBarSprite, &SettingsController::displayHPOnBar},
    lifeAlways{"DisplayHPAlways", false, &SettingsController::hpAlwaysSprite, &SettingsController::displayHPAlways},
    lootLeft{"AskAboutLoot", true, &SettingsController::askLootSprite, &SettingsController::askLoot},
    idleMoves{"IdleAnimations", true, &SettingsController::idleAnimationsSprite, nullptr},
    soundBehind{"TabbedAudio", false, &SettingsController::tabbedAudioSprite, nullptr},
    pointerStays{"MouseWJoystick", false, &SettingsController::mouseWJoystickSprite, &SettingsController::mouseWJoystick},
    simpler{"NoUIOutline", false, &SettingsController::noUIOutline, nullptr};

bool IsOn(const Switch& it) { return Preferences::GetFloat(it.key, it.isOnAtFirst) != 0; }

void Set(SettingsController& settings, const Switch& it, bool isOn) {
    if (!Preferences::Has(it.key) || IsOn(it) != isOn) Preferences::SetFloat(it.key, isOn);
    if (it.flag) settings.*it.flag = isOn;
    if (const Handle<Image> mark = settings.*it.mark) mark->object.SetActive(isOn);
}
void Flip(SettingsController& settings, const Switch& it) { Set(settings, it, !IsOn(it)); }

} // namespace

void SettingsController::ShowSwitches() {
    for (const Switch& each : {autoSave, combatText, lifeOnBar, lifeAlways, lootLeft, idleMoves, soundBehind, pointerStays, simpler}) if (this->*each.mark) Set(*this, each, IsOn(each));
    simplerUI = IsOn(simpler);
}

void SettingsController::ToggleAutoSave() { Flip(*this, autoSave); }
void SettingsController::ToggleCombatText() { Flip(*this, combatText); }
void SettingsController::ToggleAskAboutLoot() { Flip(*this, lootLeft); }
void SettingsController::ToggleIdleAnimations() { Flip(*this, idleMoves); }
void SettingsController::ToggleTabbedAudio() { Flip(*this, soundBehind); }
void SettingsController::ToggleMouseWJoystick() { Flip(*this, pointerStays); }
void SettingsController::ToggleNoUIOutline() {
    Flip(*this, simpler);
    Show(restartNotice2, IsOn(simpler) != simplerUI);
}
void SettingsController::ToggleDisplayHPOnBar() {
    if (!IsOn(lifeOnBar)) Set(*this, lifeAlways, false);
    Flip(*this, lifeOnBar);
}
void SettingsController::ToggleDisplayHPOnAlways() {
    if (!IsOn(lifeAlways)) Set(*this, lifeOnBar, false);
    Flip(*this, lifeAlways);
}

void SettingsController::Update() {
    const bool isSilenced = !Input::HasFocus() && !IsOn(soundBehind);
    if (isSilenced != std::exchange(isSilenced_, isSilenced)) AudioSource::PauseAll(isSilenced);
}

// ---- The window. Until the player has chosen, it stays as the game was started.

static bool IsWindow(const char* key) { return Preferences::GetFloat(key, 1) != 0; }
static bool IsOfDisplay() { return Preferences::GetInt("ResolutionMode", 1) == 0; }

Vec2 SettingsController::WindowSize() const {
    const Vec2 largest = IsOfDisplay() ? Display::ScreenSize() : Vec2{1920, 1080};
    return HalfEven(largest * masterWindowSize);
}

void SettingsController::RestoreWindow() {
    if (!screenStateText) return;
    Preferences::SetInt("WhichWindowDisplay", IsWindow("WindowedMode"));
    if (windowSlider) {
        if (Preferences::Has("WindowedSize")) masterWindowSize = Preferences::GetFloat("WindowedSize");
        windowSlider->SetValueQuietly(masterWindowSize);
    }
    if (!IsWindow("WindowedMode")) Display::ShowFullScreen();
    else if (Preferences::Has("WindowedSize")) Display::ShowSized(int(WindowSize().x), int(WindowSize().y));
    SetWindowDisplays();
}

void SettingsController::ToggleWindowed() {
    Preferences::SetInt("WhichWindowDisplay", !IsWindow("WhichWindowDisplay"));
    ShowWindowed("WhichWindowDisplay");
    Show(applyButton, IsWindow("WhichWindowDisplay") != IsWindow("WindowedMode"));
}

void SettingsController::ToggleResolutionMode() {
    Preferences::SetInt("ResolutionMode", IsOfDisplay());
    ShowWindowed("WhichWindowDisplay");
    Show(applyButton, IsWindow("WhichWindowDisplay"));
}

void SettingsController::SetWindowSize(Handle<Slider> sizePercent) {
    if (!sizePercent) return;
    sizePercent->SetValueQuietly(HalfEven(sizePercent->value * 12) / 12);       // the sizes that people know, 1280 x 720 among them
    masterWindowSize = sizePercent->value;
    ShowWindowed("WhichWindowDisplay");
    Show(applyButton, IsWindow("WhichWindowDisplay"));
}

void SettingsController::ApplyWindowMode() {
    const bool isWindow = IsWindow("WhichWindowDisplay");
    Preferences::SetFloat("WindowedMode", isWindow);
    Preferences::SetFloat("WindowedSize", masterWindowSize);
    Preferences::Flush();
    if (isWindow) Display::ShowSized(int(WindowSize().x), int(WindowSize().y));
    else Display::ShowFullScreen();
    SetWindowDisplays();
}

void SettingsController::SetWindowDisplays() {
    ShowWindowed("WindowedMode");
    Show(applyButton, false);
}

void SettingsController::ShowWindowed(const char* key) const {
    const char* mode = IsWindow(key) ? "Windowed" : "Fullscreen";
    if (screenStateText) screenStateText->text = LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", mode, mode);
    if (windowText) windowText->text = IsWindow(key) ? Log::Joined(WindowSize().x, " x ", WindowSize().y) : "";
    if (windowSlider) windowSlider->interactable = IsWindow(key);
    if (resNativeButton) resNativeButton->object.SetActive(IsOfDisplay());
}
