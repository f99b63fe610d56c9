#include "lifecycle/SettingsController.h"
#include "platform/AudioSource.h"
#include "platform/Display.h"
#include "platform/Graphic.h"
#include "platform/Input.h"
#include "platform/Label.h"
#include "platform/Preferences.h"
#include "platform/Values.h"
#include "text/LocalizationHelper.h"

namespace {

struct Switch { const char* key; bool isOnAtFirst; Handle<Image> SettingsController::*mark; bool SettingsController::*flag; };
constexpr Switch autoSave{"AutoSave", true, &SettingsController::autoSaveImage, nullptr}, combatText{"CombatText", true, &SettingsController::combatTextSprite, nullptr},
    lifeOnBar{"DisplayHPOnBar", false, &SettingsController::hpOnBarSprite, &SettingsController::displayHPOnBar},
    lifeAlways{"DisplayHPAlways", false, &SettingsController::hpAlwaysSprite, &SettingsController::displayHPAlways},
    lootLeft{"AskAboutLoot", true, &SettingsController::askLootSprite, &SettingsController::askLoot},
    idleMoves{"IdleAnimations", true, &SettingsController::idleAnimationsSprite, nullptr},
    soundBehind{"TabbedAudio", false, &SettingsController::tabbedAudioSprite, nullptr};

bool IsOn(const Switch& it) { return Preferences::GetFloat(it.key, it.isOnAtFirst) != 0; }

void Set(SettingsController& settings, const Switch& it, bool isOn) {
    if (!Preferences::Has(it.key) || IsOn(it) != isOn) Preferences::SetFloat(it.key, isOn);
    if (it.flag) settings.*it.flag = isOn;
    if (const Handle<Image> mark = settings.*it.mark) mark->object.SetActive(isOn);
}
void Flip(SettingsController& settings, const Switch& it) { Set(settings, it, !IsOn(it)); }

} // namespace

void SettingsController::ShowSwitches() {
    for (const Switch& each : {autoSave, combatText, lifeOnBar, lifeAlways, lootLeft, idleMoves, soundBehind}) if (this->*each.mark) Set(*this, each, IsOn(each));
}

void SettingsController::ToggleAutoSave() { Flip(*this, autoSave); }
void SettingsController::ToggleCombatText() { Flip(*this, combatText); }
void SettingsController::ToggleAskAboutLoot() { Flip(*this, lootLeft); }
void SettingsController::ToggleIdleAnimations() { Flip(*this, idleMoves); }
void SettingsController::ToggleTabbedAudio() { Flip(*this, soundBehind); }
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

void SettingsController::RestoreWindow() {
    if (!screenStateText) return;
    Preferences::SetInt("WhichWindowDisplay", IsWindow("WindowedMode"));
    if (!IsWindow("WindowedMode")) Display::ShowFullScreen();
    SetWindowDisplays();
}

void SettingsController::ToggleWindowed() { Preferences::SetInt("WhichWindowDisplay", !IsWindow("WhichWindowDisplay")); }

void SettingsController::ApplyWindowMode() {
    const bool isWindow = IsWindow("WhichWindowDisplay");
    Preferences::SetFloat("WindowedMode", isWindow);
    Preferences::Flush();
    if (isWindow) Display::ShowSized(int(HalfEven(masterWindowSize * 1920)), int(HalfEven(masterWindowSize * 1080)));
    else Display::ShowFullScreen();
    SetWindowDisplays();
}

void SettingsController::SetWindowDisplays() {
    const char* mode = IsWindow("WindowedMode") ? "Windowed" : "Fullscreen";
    if (screenStateText) screenStateText->text = LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", mode, mode);
}
