/*
 * Binds a new key to a command over several frames. BeginListeningForKeyInput remembers the field
 * that the label is named after; Update then waits until all keys are up, takes one that is
 * pressed, and writes it to the field when it is let go. StopKeyChecks ends this from any state
 * without touching the binding. Start loads the saved keys, and both it and a finished capture
 * pass the walking keys on to the stick's driver.
 */
#include "input/KeyMapperController.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "input/UIJoystickController.h"
#include "platform/Input.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/Preferences.h"
#include "platform/Time.h"
#include "presentation/SoundNames.h"
#include "text/LocalizationHelper.h"

static void FollowWalkKeys() { if (const Handle<UIJoystickController> driver = Tracker::ST->uiJoystickController) driver->FollowWalkKeys(); }

void KeyMapperController::Start() {
    StartKeyBindings();
    FollowWalkKeys();
}

void KeyMapperController::BeginListeningForKeyInput(Handle<TextGraphic> label) {
    if (!label) return;
    if (!FieldOf<KeyCode>(*this, label->object.name)) return Log::Error("The keyboard label must be named after a public KeyCode field: ", label->object.name);
    StopKeyChecks();
    keyToWaitFor_ = label->object.name;
    assigningKeyboardKey = true;
    state_ = Capture::WaitForInitialRelease;
    // At least one second, even if the field holds zero; otherwise the first Update would already
    // give up.
    until_ = Time::real + std::max(keyboardRebindTimeout, 1.f);
    constexpr const char* prompt = "UI_menu_start_UI_MainCanvas_UI_Controls_KeyMapperController_GameObject_PressKeyDisplay2_text";
    if (newKeyDisplay2) newKeyDisplay2->text = LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", prompt, "Press a new Key");
    Show(keyPrompt, true);
    Sounds().Play(Cues::keyIsAwaited, 0.35f);
}

void KeyMapperController::StopKeyChecks() {
    Show(keyPrompt, false);
    assigningKeyboardKey = assigningJoyKey = false;
    captured_ = Key::None;
}

// Return confirms everywhere, Escape leads back, and F5 and F9 save and load: no command takes them.
static bool IsTaken(Key key) { return key == Key::Enter || key == Key::F5 || key == Key::F9; }

// Letters come before Escape, so the first key held is the one.
static Key KeyPressed() {
    // Escape is returned whether or not it has a code, because Update needs it to cancel. Other
    // keys without a code are passed over.
    for (int key = int(Key::A); key <= int(Key::RightMeta); ++key) {
        if (IsTaken(Key(key)) || !Input::IsHeld(Key(key))) continue;
        if (Key(key) == Key::Escape || CodeOf(Key(key)) != KeyCode::None) return Key(key);
    }
    return Key::None;
}

// Unlike KeyPressed this counts Enter, F5 and F9 too, so an Enter that opened the prompt is waited
// for.
static bool IsAnyHeld() {
    for (int key = int(Key::A); key <= int(Key::RightMeta); ++key) if (Input::IsHeld(Key(key))) return true;
    return false;
}

void KeyMapperController::Update() {
    if (!assigningKeyboardKey) return;
    // Tested in all states: a captured key that is held until the time is up is dropped as well.
    if (Time::real >= until_) {
        Log::Line("Keyboard rebind timed out.");
        return StopKeyChecks();
    }
    if (state_ == Capture::WaitForInitialRelease) {
        if (!IsAnyHeld()) state_ = Capture::WaitForPress;
    } else if (Input::WasPressed(KeyCode::Mouse0) || !Input::Touches().empty() || gpadEast[0] || gpadSouth[0]) {
        StopKeyChecks();                                    // without a keyboard there is another way out
    } else if (state_ == Capture::WaitForPress) {
        captured_ = KeyPressed();
        if (captured_ == Key::Escape) StopKeyChecks();
        else if (captured_ != Key::None) state_ = Capture::WaitForFinalRelease;
    } else if (!Input::IsHeld(captured_)) {
        *FieldOf<KeyCode>(*this, keyToWaitFor_) = CodeOf(captured_);
        // The release is seen in this frame, so this one and the next stay deaf to the new
        // binding. The field has to be written before StopKeyChecks, which clears captured_.
        ignoreKeyboardInputThroughFrame = int(Time::frameNumber) + 1;
        StopKeyChecks();
        SetKeyboardText();
        SetPlayerPrefs();
        Preferences::FlushLater();
        FollowWalkKeys();
        Sounds().Play(Cues::keyIsTaken, 0.35f);
    }
}
