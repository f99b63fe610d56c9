/*
 * Feeds pad and keyboard actions into the key mapper. Created reads the action map, subscribes a
 * listener for every entry of three tables, and then enables the map, so from there on control
 * comes in through notices. Buttons end up as three flags, triggers as one number and sticks as
 * two. AfterUpdate wipes the flags that stand for one frame only. Notices of buttons and triggers
 * pass AcceptGamepadInput, which ties the game to one pad, while rumble goes the other way, out to
 * the pad.
 */
#include "input/UIJoystickController.h"
#include "core/Services.h"
#include "input/KeyMapperController.h"
#include "input/Navigation.h"
#include "platform/Content.h"
#include "platform/Files.h"
#include "platform/Log.h"
#include "platform/Preferences.h"
#include "world/SceneController.h"

using Notice = ActionNotice;
using ButtonState = List<bool>;

// Flag 0 means went down in this frame, 1 is held, 2 let go in this frame. The member pointer also
// serves as identity: the listener compares it to tell "Confirm" from the rest.
struct ButtonAction { const char* name; ButtonState KeyMapperController::*state; };
static constexpr ButtonAction buttons[] = {
    {"Confirm", &KeyMapperController::gpadSouth},              {"Cancel/Back", &KeyMapperController::gpadEast},
    {"Interact", &KeyMapperController::gpadWest},              {"Inventory", &KeyMapperController::gpadNorth},
    {"LeftShoulder", &KeyMapperController::gpadLShoulder},     {"RightShoulder", &KeyMapperController::gpadRShoulder},
    {"Start", &KeyMapperController::gpadStart},                {"Select", &KeyMapperController::gpadSelect},
};
struct TriggerAction { const char* name; float KeyMapperController::*value; };
static constexpr TriggerAction triggers[] = {{"LeftTrigger", &KeyMapperController::gpadLTriggerValue}, {"RightTrigger", &KeyMapperController::gpadRTriggerValue}};
struct StickAction { const char* name; float KeyMapperController::*x; float KeyMapperController::*y; };
static constexpr StickAction sticks[] = {
    {"Walk", &KeyMapperController::gpadHorizontal, &KeyMapperController::gpadVertical},
    {"DPad", &KeyMapperController::gpadDPadHorizontal, &KeyMapperController::gpadDPadVertical},
    {"RightJoy", &KeyMapperController::gpadRJoyHorizontal, &KeyMapperController::gpadRJoyVertical},
};


// Listeners and the player's own bindings are in place before Enable. Without the data file
// actions_ stays null, and FollowWalkKeys allows for that.
void UIJoystickController::Created() {
    const auto file = Content::FileOf("data", "PlayerInputActions");
    if (!file) { Log::Warning("There are no actions for pads: data/PlayerInputActions is missing."); return; }
    actions_ = std::make_unique<ActionMap>(Files::Read(*file).bytes);
    // A name that the data lacks costs only that one input: it is logged, and the others are still
    // subscribed.
    const auto hear = [this](const char* name, Action::Listener listener) {
        if (Action* action = actions_->Find(name)) action->Subscribe(std::move(listener));
        else Log::Warning("PlayerInputActions has no action \"", name, "\".");
    };
    // The entry is captured by copy, since the listener outlives the loop variable.
    for (const ButtonAction& b : buttons)
        hear(b.name, [this, b](const Notice& notice) {
            // The pad is checked first, so even a Started notice can make an unplugged one
            // forgotten. Of the phases that are left, Performed is a press and anything else a
            // release.
            if (!AcceptGamepadInput(notice) || notice.phase == Notice::Phase::Started) return;
            const bool isDown = notice.phase == Notice::Phase::Performed, confirms = b.state == &KeyMapperController::gpadSouth;
            const ButtonState& state = Keys().*b.state;
            // A release counts only if its press did, so a press dropped here leaves no stray flag
            // 2 behind. Releases don't ask OnlyConfirms: a button held while a window opens would
            // otherwise stay down.
            if (isDown ? !confirms && OnlyConfirms(notice) : !state[1]) return;
            state[1] = isDown;
            // Pressed and let go within one frame, both 0 and 2 are set while 1 is already false.
            state[isDown ? 0 : 2] = true;
        });
    // A trigger that confirms reads as 0, so that the same pull does not turn a tab as well.
    for (const TriggerAction& t : triggers) hear(t.name, [this, t](const Notice& notice) { if (AcceptGamepadInput(notice)) Keys().*t.value = OnlyConfirms(notice) ? 0 : notice.value.x; });
    // Sticks skip AcceptGamepadInput: they are heard from any pad, even before one is chosen.
    for (const StickAction& s : sticks)
        hear(s.name, [this, s](const Notice& notice) {
            Keys().*s.x = notice.value.x;
            Keys().*s.y = notice.value.y;
            if (s.x == &KeyMapperController::gpadHorizontal) walksByKeys_ = !notice.pad;
        });
    const std::string own = Preferences::GetText("GamepadBindingOverrides");
    // Overrides that fail to load are only logged, and the map is enabled all the same.
    if (const auto fault = own.empty() ? std::nullopt : actions_->LoadOverrides(own)) Log::Warning("Could not load gamepad binding overrides: ", *fault);
    actions_->Enable();
}

// The listeners hold a bare this, so the map must not outlive the component.
void UIJoystickController::Destroyed() { actions_.reset(); }

// Moves the keyboard parts of "Walk" to the keys set in the mapper. Bindings for pads and those
// that are no part stay as they are. It has to be called again whenever those keys change.
void UIJoystickController::FollowWalkKeys() {
    Action* walk = actions_ ? actions_->Find("Walk") : nullptr;
    if (!walk) return;
    const KeyMapperController& keys = Keys();
    const std::pair<const char*, KeyCode> sides[] = {{"up", keys.upKey}, {"down", keys.downKey}, {"left", keys.leftKey}, {"right", keys.rightKey}};
    for (ActionBinding& binding : walk->bindings)
        for (const auto& [side, key] : sides)
            if (binding.isPart && binding.name == side && binding.path.starts_with("<Keyboard>/"))
                binding.Override("<Keyboard>/" + std::string(NameOf(KeyOf(key))));
}

// Flag 1 stays, as only a release may clear it. Whoever reads 0 or 2 must do so before this runs,
// or the press is missed.
void UIJoystickController::AfterUpdate() {
    for (const ButtonAction& b : buttons) {
        const ButtonState& state = Keys().*b.state;
        state[0] = state[2] = false;
    }
}

bool UIJoystickController::AcceptGamepadInput(const Notice& context) {
    if (!context.pad) return true;                  // the keyboard
    // A lost pad is noticed only when some pad sends its next notice. That same notice may then
    // choose the new one.
    if (selectedGamepad && !selectedGamepad->IsAttached()) {
        Log::Line("Controller disconnected: ", selectedGamepad->About().name);
        selectedGamepad = nullptr;
    }
    if (selectedGamepad) return context.pad == selectedGamepad;
    // Tilting a stick or clicking it chooses no pad, nor does a trigger without a button in its
    // notice. The press that chooses is also passed on as input.
    if (context.phase != Notice::Phase::Performed || !context.button || context.button == PadButton::LeftStick || context.button == PadButton::RightStick) return false;
    selectedGamepad = context.pad;
    Log::Line("Selected controller: ", context.pad->About().name, " | ID: ", context.pad->Id(), " | Layout: ", context.pad->About().layout);
    return true;
}

// Two commands may share a button. Where something waits to be confirmed, that is all it does: else whoever gives "Confirm" to the button
// that leads back could confirm nothing any more, nor take it back.
bool UIJoystickController::OnlyConfirms(const Notice& notice) const {
    const auto isOnIt = [&](const ActionBinding& binding) { return binding.EffectivePath() == "<Gamepad>/" + notice.control; };
    // Outside battle and windows this is false, and one press then gives both commands.
    return std::ranges::any_of(actions_->Find("Confirm")->bindings, isOnIt) && (Scene().inCombat || Navigation::Place());
}

// ---- Rumble

// The player's own pad, whenever it was plugged in.
void UIJoystickController::ShakeGamePad(float shakeTime, float lowFreq, float highFreq) {
    const std::shared_ptr<Pad> pad = GetGamepad();
    if (!pad) return;
    pad->Rumble(lowFreq, highFreq);
    Run(ShakeGamepadIE(pad, shakeTime));
}

// The pad is held by value, so it lives until it has been stopped, even if another is selected
// meanwhile.
Routine UIJoystickController::ShakeGamepadIE(std::shared_ptr<Pad> pad, float shakeTime) {
    if (shakeTime == 99999) co_await EndOfFrame;
    else co_await RealSeconds(shakeTime);
    pad->StopRumble();
}
