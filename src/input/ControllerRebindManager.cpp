/*
 * Captures a button of the pad for an action and lays it as an override over the delivered
 * binding. BeginRebind puts the enabled actions to rest, then Update goes through three states:
 * everything released, one button pressed, that button released. Only the last step changes the
 * binding. CancelRebind is the way back to Idle after success as well as after a timeout, and it
 * wakes the resting actions. Changes, resets and reverts all end in Keep, which stores the
 * overrides and redraws the rows.
 */
#include "input/ControllerRebindManager.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "input/UIJoystickController.h"
#include "lifecycle/Database.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/Preferences.h"
#include "platform/Time.h"
#include "presentation/SoundNames.h"
#include "text/LocalizationHelper.h"

DESCRIBE(ControllerRebindManager, RevertAll);

// Pad buttons 0 to 11 are looked at; one with a higher number is neither waited for nor taken.
static constexpr int assignable = 12;               // the first buttons that there are

static ActionMap* Actions() { return Tracker::ST->uiJoystickController->Actions(); }

// Its first button on every pad. Those of single makes stay as they are.
ActionBinding* ControllerRebindManager::BindingOf(const Row& row) const {
    Action* action = Actions() ? Actions()->Find(row.action) : nullptr;
    if (!action) return nullptr;
    // Compares the delivered path, not the override, so a binding is found again after it was
    // changed.
    for (ActionBinding& binding : action->bindings)
        if (!binding.isComposite && !binding.isPart && binding.path.starts_with("<Gamepad>/")) return &binding;
    return nullptr;
}

void ControllerRebindManager::RefreshLabels() const {
    const auto pathOf = [&](const Row& row) { const ActionBinding* binding = BindingOf(row); return binding ? binding->EffectivePath() : ""; };
    for (const Row& row : rows) {
        const ActionBinding* binding = BindingOf(row);
        row.text->text = binding ? LocalizationHelper::Say(binding->Label()) : "---";
        // The count includes the row itself, so 2 means that one other action shares the button.
        // Rows without a binding all have the same empty path, and the test in front keeps them
        // from being marked.
        row.text->isBold = binding && std::ranges::count(rows, pathOf(row), pathOf) > 1;
        Show(row.reset, binding && binding->EffectivePath() != binding->path);
        row.text->color = row.text->isBold ? Color{1, 0.55f, 0.35f, 1} : Color{0.95f, 0.9f, 0.78f, 1};
    }
}

void ControllerRebindManager::Say(const char* key, const char* english) const { waitingText->text = LocalizationHelper::GetLocalizedStringOrFallback("UI_Main", key, english); }

void ControllerRebindManager::BeginRebind(int row) {
    if (state_ != Capture::Idle || row < 0 || row >= int(rows.size())) return;
    // Checked before anything is switched off, so a row without a binding leaves the actions as
    // they were.
    if (!BindingOf(rows[std::size_t(row)])) return Log::Error("No gamepad binding found for rebind row ", row);
    row_ = row;
    state_ = Capture::WaitForInitialRelease;
    isRebinding = true;
    // At least five seconds, whatever the field says: 20 stays 20, 2 becomes 5.
    until_ = Time::real + std::max(timeoutSeconds, 5.f);
    // Only enabled actions are noted, so CancelRebind does not wake one that was off before.
    for (Action& action : Actions()->actions) if (action.IsEnabled()) { resting_.push_back(&action); action.Disable(); }
    Say("ControllerRebind_ReleasePrompt", "Release controller buttons...");
    waitingOverlay->SetActive(true);
    Sounds().Play(Cues::keyIsAwaited, 0.35f);
}

void ControllerRebindManager::Update() {
    if (state_ == Capture::Idle) return;
    // One deadline covers all three states. It is checked before the pad is asked for, so a
    // capture also ends when the pad has gone.
    if (Time::real >= until_) {
        Log::Warning("Controller rebind timed out.");
        return CancelRebind();
    }
    if (Input::WasPressed(Key::Escape) || Input::WasPressed(KeyCode::Mouse0) || !Input::Touches().empty()) return CancelRebind();
    const std::shared_ptr<Pad> pad = Tracker::ST->uiJoystickController->GetGamepad();
    if (!pad) return;
    // If several buttons answer at once, the lowest number wins; -1 means none. The question is
    // passed in, so one loop serves for held and for newly pressed buttons.
    const auto find = [&](bool (Pad::*ask)(PadButton) const) {
        for (int i = 0; i < assignable; ++i) if (((*pad).*ask)(PadButton(i))) return i;
        return -1;
    };
    if (state_ == Capture::WaitForInitialRelease) {
        // The button that chose the row may still be down, so nothing counts until all are up.
        if (find(&Pad::IsHeld) >= 0) return;
        state_ = Capture::WaitForPress;
        // On a pad every button is one to choose.
        if (Saved().usingController) Say("ControllerRebind_PressPromptByPad", "Press a controller button or trigger (wait to cancel)");
        else Say("ControllerRebind_PressPrompt", "Press a controller button or trigger (Esc to cancel)");
    } else if (state_ == Capture::WaitForPress) {
        const int pressed = find(&Pad::WasPressed);
        if (pressed < 0) return;
        button_ = PadButton(pressed);
        state_ = Capture::WaitForFinalRelease;
        Say("ControllerRebind_FinalReleasePrompt", "Release the new button...");
    } else if (!pad->IsHeld(button_)) {
        const std::string path = "<Gamepad>/" + std::string(ControlName(button_));
        ActionBinding* binding = BindingOf(rows[std::size_t(row_)]);
        // Choosing the delivered button again clears the override instead of storing the same
        // path, so the row counts as unchanged.
        binding->Override(path == binding->path ? "" : path);
        Log::Line("Gamepad binding changed: ", rows[std::size_t(row_)].action, " -> ", path);
        Keep();
        CancelRebind();
        Sounds().Play(Cues::keyIsTaken, 0.35f);
    }
}

void ControllerRebindManager::CancelRebind() {
    // Disabled() calls this too, whether or not a capture is running.
    if (state_ == Capture::Idle) return;
    state_ = Capture::Idle;
    isRebinding = false;
    waitingOverlay->SetActive(false);
    // The list is emptied as it is taken, so the next capture starts with none.
    for (Action* action : std::exchange(resting_, {})) action->Enable();
}

void ControllerRebindManager::ResetBinding(int row) {
    // The row is looked up only when no capture runs; at() throws if there is no such row.
    ActionBinding* binding = state_ == Capture::Idle ? BindingOf(rows.at(std::size_t(row))) : nullptr;
    if (!binding) return;
    binding->Override("");
    Keep();
}

void ControllerRebindManager::RevertAll() {
    if (state_ != Capture::Idle) return;
    for (const Row& row : rows) if (ActionBinding* binding = BindingOf(row)) binding->Override("");
    // The button that is still held has done its part, whatever it means from now on.
    for (Action& action : Actions()->actions) {
        if (action.type != Action::Type::Button) continue;
        action.Disable();
        action.Enable();
    }
    Keep();
}

// All overrides are stored as one text under one key. Every row is redrawn, since a change in one
// can begin or end the sharing marked in another.
void ControllerRebindManager::Keep() const {
    Preferences::SetText("GamepadBindingOverrides", Actions()->Overrides());
    Preferences::FlushLater();
    RefreshLabels();
}
