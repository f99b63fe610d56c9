/*
 * Watches the connected pads along two paths. Each Update writes fresh presses and releases to the
 * log, while the panel shows what is held at that moment. The panel sets the pads' own state
 * beside the joystick key codes and the mappings of the game, so that one press can be compared in
 * all three. Its switches act on the shared pads themselves, which is why Disabled turns every pad
 * on again.
 */
#include "tutorial/ControllerDebugger.h"
#include "core/Services.h"
#include "input/KeyMapperController.h"
#include "platform/DebugPanel.h"
#include "platform/Log.h"
#include "platform/Time.h"
#include <map>

DESCRIBE(ControllerDebugger, LogDevices);

// The loops over buttons run from 0 up to and including this one, so a button numbered after it
// would not be looked at.
static constexpr PadButton lastButton = PadButton::Touchpad;

static std::string Describe(const Pad& pad) {
    const Pad::Description& about = pad.About();
    return Log::Joined(about.name, "\nDevice ID: ", pad.Id(), "\nLayout: ", about.layout, "\nInterface: ", about.interfaceName, "\nManufacturer: ", about.maker,
                       "\nProduct: ", about.product, "\nCapabilities: ", about.capabilities);
}

void ControllerDebugger::LogDevices() const {
    Log::Line("========== CONNECTED INPUT DEVICES ==========");
    for (const std::shared_ptr<Pad>& pad : Input::Pads()) Log::Line("Controller: ", Describe(*pad), "\nEnabled: ", pad->IsEnabled());
}

void ControllerDebugger::CheckNewInput() const {
    // A pad that is switched off fails the condition at once and logs nothing.
    for (const std::shared_ptr<Pad>& pad : Input::Pads())
        for (int i = 0; pad->IsEnabled() && i <= int(lastButton); ++i) CheckNewButton(*pad, PadButton(i));
}

void ControllerDebugger::CheckNewButton(const Pad& pad, PadButton button) const {
    const auto tell = [&](const char* what) { Log::Line("NEW | ", pad.About().name, " | ID ", pad.Id(), " | ", NameOf(button), what, Time::frameNumber); };
    if (logButtonDown && pad.WasPressed(button)) tell(" DOWN | Frame ");
    if (logButtonUp && pad.WasReleased(button)) tell(" UP | Frame ");
}

// ---- The same press, as three parts of the game know it

void ControllerDebugger::OnDebugPanel() {
    DebugPanel::Begin({240, 90}, 420);
    if (Input::Pads().empty()) DebugPanel::Say("No pad is plugged in.");
    for (const std::shared_ptr<Pad>& pad : Input::Pads()) {
        std::string held;
        for (int i = 0; i <= int(lastButton); ++i) if (pad->IsHeld(PadButton(i))) held += " " + NameOf(PadButton(i));
        DebugPanel::Say(Describe(*pad) + "\nPressed:" + held);
        pad->Enable(DebugPanel::Switch("is heard", pad->IsEnabled()));
    }
    // This comes after the switches of the single pads, so that it already counts what was changed
    // there in this frame.
    SwitchMakes();
    CheckLegacyInput();
    CheckGameMappings();
    DebugPanel::End();
}

void ControllerDebugger::SwitchMakes() const {
    std::map<std::string, bool> makes;                      // whether any of them is heard
    // A new entry starts as false, and one pad that is heard makes it true. With one pad on and
    // one off, the make shows as on; the first press turns both off, the next turns both on.
    for (const std::shared_ptr<Pad>& pad : Input::Pads()) makes[pad->About().layout] |= pad->IsEnabled();
    for (const auto& [make, isHeard] : makes)
        if (DebugPanel::Switch("all of " + make + " are heard", isHeard) != isHeard)
            for (const std::shared_ptr<Pad>& pad : Input::Pads()) if (pad->About().layout == make) pad->Enable(!isHeard);
}

void ControllerDebugger::CheckLegacyInput() const {
    // The distance between the first keys of two joysticks is taken as the number of buttons on
    // each. Button2 of the third joystick is thus Joystick1Button0 + 2 * buttons + 2.
    constexpr int buttons = int(KeyCode::Joystick2Button0) - int(KeyCode::Joystick1Button0);
    for (int joystick = 0; joystick < 4; ++joystick) {
        std::string held;
        for (int i = 0; i < buttons; ++i) if (Input::IsHeld(KeyCode(int(KeyCode::Joystick1Button0) + joystick * buttons + i))) held += " Button" + std::to_string(i);
        if (!held.empty()) DebugPanel::Say(Log::Joined("As keys: Joystick ", joystick + 1, ":", held));
    }
}

void ControllerDebugger::CheckGameMappings() const {
    const KeyMapperController& keys = Keys();
    std::string all = "In the game (pressed, held, released):";
    for (const auto& [name, state] : {std::pair("South", keys.gpadSouth), {"East", keys.gpadEast}, {"West", keys.gpadWest}, {"North", keys.gpadNorth}})
        all += Log::Joined("\n", name, ": ", state[0], ", ", state[1], ", ", state[2]);
    DebugPanel::Say(all);
}
