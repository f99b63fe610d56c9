/*
 * Keeps the settings that are on or off, and the window. A table gives each switch its first
 * value, and some a flag that mirrors the preference or a rival that must be off while they are
 * on. Toggle changes the preferences and lets ShowSwitches bring flags and marks into line. Window
 * choices gather in WhichWindowDisplay, ResolutionMode and masterWindowSize until ApplyWindowMode
 * stores mode and size and changes the display; RestoreWindow starts from what was stored.
 */
#include "lifecycle/SettingsController.h"
#include "platform/AudioSource.h"
#include "platform/Display.h"
#include "platform/Input.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/Preferences.h"
#include "platform/Values.h"
#include "platform/Widgets.h"
#include "text/LocalizationHelper.h"

// ---- What is on or off. Everybody asks for it by its name.

namespace {

// The preference decides and the flag is a copy of it, so a change has to go through Set to reach
// both.
struct Switch {
    std::string_view name;
    bool isOnAtFirst;
    bool SettingsController::*flag = nullptr;       // for whoever asks in every frame
    std::string_view rival = {};                    // goes off when this one goes on
};
// Rivals name each other, so that whichever goes on puts the other off.
constexpr Switch switches[] = {
    {"AutoSave", true},                             // whenever the party comes to another place
    {"CombatText", true},                           // a line says what everybody does in battles
    {"DisplayHPOnBar", false, &SettingsController::displayHPOnBar, "DisplayHPAlways"},
    {"DisplayHPAlways", false, &SettingsController::displayHPAlways, "DisplayHPOnBar"},
    {"AskAboutLoot", true, &SettingsController::askLoot},
    {"IdleAnimations", true},                       // heroes stir while they wait for their turn
    {"TabbedAudio", false},                         // the game is heard while another window is in front
    {"MouseWJoystick", false, &SettingsController::mouseWJoystick},
    {"NoUIOutline", false},                         // the interface of small screens, from the next start
};

// Null for a name that is not in the table. Toggle leans on this for switches without a rival.
const Switch* Named(std::string_view name) {
    const auto found = std::find_if(std::begin(switches), std::end(switches), [&](const Switch& one) { return one.name == name; });
    return found == std::end(switches) ? nullptr : found;
}

void Set(SettingsController& settings, const Switch& it, bool isOn) {
    // Written if nothing is stored yet or the value differs, so drawing the switches again does
    // not store them again. The first drawing therefore fixes the first value, and a later change
    // of isOnAtFirst no longer reaches that player.
    if (!Preferences::Has(it.name) || SettingsController::IsOn(it.name) != isOn) Preferences::SetFloat(it.name, isOn);
    if (it.flag) settings.*it.flag = isOn;
}

// Which preference a button changes, if it does.
const std::string* ChangedBy(const Button& button) {
    // What a button passes to Toggle tells which switch it stands for. The pointer leads into the
    // button's own binding and is good no longer than that.
    for (const Ref<Binding>& binding : button.onClick) if (binding->call == "SettingsController.Toggle") return &binding->with;
    return nullptr;
}

} // namespace

bool SettingsController::IsOn(std::string_view preference) {
    const Switch* const it = Named(preference);
    if (!it) Log::Error("There is no switch ", preference, ": SettingsSwitches.cpp lists them");
    // An unknown name counts as off.
    return it && Preferences::GetFloat(preference, it->isOnAtFirst) != 0;
}

// Names the first button on the page whose switch is not in the table; an empty text means that
// none was found.
std::string SettingsController::Problem(const Object*) const {
    if (page) for (const Handle<Button>& button : page->GetAll<Button>(true))
        if (const std::string* name = ChangedBy(*button); name && !Named(*name)) return button->object.name + " changes " + *name + ", which is no switch";
    return {};
}

void SettingsController::ShowSwitches() {
    if (!page) return;
    for (const Handle<Button>& button : page->GetAll<Button>(true)) {
        const std::string* name = ChangedBy(*button);
        const Switch* it = name ? Named(*name) : nullptr;
        if (!it) continue;
        Set(*this, *it, IsOn(it->name));
        button->object.Child("Box")->Child("Mark")->SetActive(IsOn(it->name));
    }
}

void SettingsController::Toggle(const std::string& preference) {
    const Switch* it = Named(preference);
    if (!it) return;
    // Asked while IsOn still tells the old state. Putting DisplayHPOnBar on puts DisplayHPAlways
    // off first; putting it off leaves the rival alone.
    if (const Switch* rival = Named(it->rival); rival && !IsOn(preference)) Set(*this, *rival, false);
    Set(*this, *it, !IsOn(preference));
    ShowSwitches();
    // Switching there and back again hides the notice, since simplerUI still holds what was read
    // at the start.
    Show(restartNotice2, IsOn("NoUIOutline") != simplerUI);
}

void SettingsController::Update() {
    const bool isSilenced = !Input::HasFocus() && !IsOn("TabbedAudio");
    // The exchange stores the new state and hands back the old one, so the sound is paused or
    // resumed when the state changes and not in every frame.
    if (isSilenced != std::exchange(isSilenced_, isSilenced)) AudioSource::PauseAll(isSilenced);
}

// ---- The window. Until the player has chosen, it stays as the game was started.

static bool IsWindow(const char* key) { return Preferences::GetFloat(key, 1) != 0; }
static bool IsOfDisplay() { return Preferences::GetInt("ResolutionMode", 1) == 0; }

Vec2 SettingsController::WindowSize() const {
    const Vec2 largest = IsOfDisplay() ? Display::ScreenSize() : Vec2{1920, 1080};
    // At 0.75 a base of 1920 x 1080 gives 1440 x 810.
    return HalfEven(largest * masterWindowSize);
}

void SettingsController::RestoreWindow() {
    if (!screenStateText) return;
    // A mode that was chosen but not applied is dropped here: the choice begins again at the mode
    // in force.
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
    // Choosing the mode in force again leaves nothing to apply, and the button goes.
    Show(applyButton, IsWindow("WhichWindowDisplay") != IsWindow("WindowedMode"));
}

void SettingsController::ToggleResolutionMode() {
    // This does turn the mode round: IsOfDisplay is true for a stored 0, so 0 becomes 1 and 1
    // becomes 0.
    Preferences::SetInt("ResolutionMode", IsOfDisplay());
    ShowWindowed("WhichWindowDisplay");
    Show(applyButton, IsWindow("WhichWindowDisplay"));
}

void SettingsController::SetWindowSize(Handle<Slider> sizePercent) {
    if (!sizePercent) return;
    // A slider at 0.7 is 8.4 twelfths and rests on 8, two thirds, which is 1280 of 1920 and 720 of
    // 1080.
    sizePercent->SetValueQuietly(HalfEven(sizePercent->value * 12) / 12);       // the sizes that people know, 1280 × 720 among them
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

// The key picks what is described: the choice still open or the mode in force. Full screen has no
// size to choose, so its label is emptied and the slider locked.
void SettingsController::ShowWindowed(const char* key) const {
    const char* mode = IsWindow(key) ? "Windowed" : "Fullscreen";
    if (screenStateText) screenStateText->text = LocalizationHelper::Say(mode);
    if (windowText) windowText->text = IsWindow(key) ? Log::Joined(WindowSize().x, " × ", WindowSize().y) : "";
    if (windowSlider) windowSlider->interactable = IsWindow(key);
    if (resNativeButton) resNativeButton->object.SetActive(IsOfDisplay());
}
