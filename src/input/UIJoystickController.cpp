/*
 * Turns mouse, keys and pad into one push per frame and decides which of them the player is using.
 * Update first counts down the locks, then reads mouse, keys and pad in that order, so a later one
 * overrules an earlier one in the same frame. The result lies in hAxis and yAxis for a fresh or
 * repeated push and in leaning_ for a direction that is still held. After that the wheel, the menu
 * buttons, the windows and the field are offered the input in turn.
 */
#include "input/UIJoystickController.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "input/ButtonHighlighter.h"
#include "input/ControllerRebindManager.h"
#include "input/InteractionJoystick.h"
#include "input/KeyMapperController.h"
#include "input/Navigation.h"
#include "input/OnScreenKeyboard.h"
#include "lifecycle/Database.h"
#include "lifecycle/SettingsController.h"
#include "platform/Clip.h"
#include "platform/InputEvents.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "ui/Bag.h"
#include "ui/MapController.h"
#include "ui/UIController.h"
#include "world/SceneController.h"
#include <array>

DESCRIBE(UIJoystickController);

// It is pushed itself, also where there are buttons beside it.
static bool HoldsDisc() {
    const Handle<InteractionJoystick> disc = Shown().interactionJoystick;
    return disc && disc->HoldsHands();
}

// Keys and pad each set their own flag and clear the other's; the mouse clears both, except the
// pad's in the interface tutorial.
bool UIJoystickController::IsPlayedByButtons() const { return Saved().usingController || usedWASD; }

// The pointer that stays in view beside a pad: a press on the right stick clicks where it stands.
static void PressPointer(const std::shared_ptr<Pad>& pad) {
    if (!pad) return;
    if (pad->WasPressed(PadButton::RightStick) && Input::isCursorVisible && Tracker::ST->settingsController->mouseWJoystick) InputEvents::Press(KeyCode::Mouse0);
    // Asks neither for the cursor nor for the setting, so a mouse button pressed above cannot stay
    // down if one of them changes meanwhile.
    if (pad->WasReleased(PadButton::RightStick)) InputEvents::Release(KeyCode::Mouse0);
}

void UIJoystickController::Update() {
    const Handle<ButtonHighlighter> frame = Tracker::ST->buttonHighlighter;
    if (!frame || !frame->Get<Element>()) return;
    Interface::isNavigationOn = false;              // this does it instead
    if (Keys().assigningKeyboardKey || Keys().assigningJoyKey || ControllerRebindManager::isRebinding) return;
    PressPointer(GetGamepad());
    // Leaves before CountDown, so the locks do not run down while the map is open.
    if (Tracker::ST->mapController->inMap) return frame->object.SetActive(false);          // it takes keys and pads itself
    CountDown();
    if (fullLockout > 0) return;
    WatchMouse();
    ReadKeys();
    ReadPad();
    // The order is the priority: the first that takes the input keeps it from those after it, and
    // from windows and field.
    if (TakeWheel() || TakeMenuButtons() || HoldsDisc()) return;
    if (MoveInMenus()) return LeaveOrEnterButtons();
    if (Scene().inCombat) MoveOnField();
    else LeaveOrEnterButtons();
}

void UIJoystickController::CountDown() {
    // Real time, stopped at 0. In the frame in which it reaches 0 the input is heard again.
    fullLockout = std::max(0.f, fullLockout - Time::realFrame);
    movingUnderRadial = std::max(0.f, movingUnderRadial - Time::realFrame);
    const KeyMapperController& keys = Keys();
    // Index 1 tells that a button is held, index 0 that it has just gone down. One button still
    // held keeps all four locked.
    if (!keys.gpadSouth[1] && !keys.gpadEast[1] && !keys.gpadWest[1] && !keys.gpadNorth[1]) lockoutXYAB = false;
    const bool isConfirming = keys.gpadSouth[1] || Input::IsHeld(keys.skip) || Input::IsHeld(KeyCode::Return);
    if (buttonAClickDelay && !isConfirming) Run(EndAButtonDelay());         // whatever the press was made with
}

// Whoever looks in this frame still sees that the press was used.
Routine UIJoystickController::EndAButtonDelay() {
    co_await EndOfFrame;
    buttonAClickDelay = false;
}

// ---- Who plays by what

// Sticks and keys on the screen are for fingers.
void UIJoystickController::WatchMouse() {
    const Handle<OnScreenKeyboard> typewriter = Tracker::ST->OSK;
    if (!Input::Touches().empty() && IsTyping() && typewriter) typewriter->SetActiveFocus(Interface::Selected()->Get<InputField>());
    const bool isBarred = Scene().inMenu || Scene().disableAllClicking || IsOn(Shown().inputScroll);        // the next touch will do
    if (bool& isVisible = Progress().joyStickVisible; !Input::Touches().empty() && !isVisible && !isBarred) {
        isVisible = true;
        UI().JoyStickButton(true);
    }
    const bool isUsed = Input::Axis("Mouse X") != 0 || Input::Axis("Mouse Y") != 0 || Input::WasPressed(KeyCode::Mouse0) || !Input::Touches().empty();
    if (!isUsed) return;
    Input::isCursorVisible = true;
    const bool staysByPad = Scene().inUITutorial && Saved().usingController;
    // SetNewHighlightTarget has to run before the two flags below are cleared, since
    // IsPlayedByButtons is read from them.
    if (IsPlayedByButtons() && !staysByPad) SetNewHighlightTarget({});          // while the frame still counts: its note goes with it
    usedWASD = false;
    if (!staysByPad) Saved().usingController = false;
}

bool UIJoystickController::CheckForControllerActivity() const {
    const KeyMapperController& keys = Keys();
    const auto wasPressed = [](const List<bool>& button) { return button[0]; };
    if (std::ranges::any_of(std::array{keys.gpadSouth, keys.gpadEast, keys.gpadWest, keys.gpadNorth}, wasPressed)) return true;
    if (std::ranges::any_of(std::array{keys.gpadLShoulder, keys.gpadRShoulder, keys.gpadStart, keys.gpadSelect}, wasPressed)) return true;
    if (std::max(keys.gpadLTriggerValue, keys.gpadRTriggerValue) > 0.25f) return true;
    // The stick counts from 0.15 on, far below the 0.5 that makes a push, so a light tilt switches
    // to the pad without moving the frame. A tilt of 0.1 by 0.12 has a length of about 0.156 and
    // is enough. Keys that walk through the same action would look like a stick, so it is left out
    // then.
    return keys.gpadDPadHorizontal != 0 || keys.gpadDPadVertical != 0 || (!walksByKeys_ && Length(Vec2{keys.gpadHorizontal, keys.gpadVertical}) >= 0.15f);
}

// ---- Where the hands push

struct Side { KeyCode KeyMapperController::*key; KeyCode arrow; Vec2 way; };
// Holds pointers to the mapper's fields, not the keys themselves, so a key that the player
// reassigns counts at once. The arrows are fixed.
static constexpr Side sides[] = {
    {&KeyMapperController::upKey, KeyCode::UpArrow, {0, 1}},       {&KeyMapperController::downKey, KeyCode::DownArrow, {0, -1}},
    {&KeyMapperController::leftKey, KeyCode::LeftArrow, {-1, 0}},  {&KeyMapperController::rightKey, KeyCode::RightArrow, {1, 0}},
};

// A field that is selected but not activated does not count: keys still move the frame there.
bool UIJoystickController::IsTyping() {
    const Handle<Object> selected = Interface::Selected();
    const Handle<InputField> field = selected ? selected->Get<InputField>() : nullptr;
    return field && field->IsActivated();
}

// Opposite keys lead nowhere. Letters that write a text do not move.
void UIJoystickController::ReadKeys() {
    hAxis = yAxis = 0;
    leaning_ = {};
    if (IsTyping()) return;
    const Handle<OnScreenKeyboard> typewriter = Tracker::ST->OSK;
    const bool areLettersTyped = typewriter && typewriter->object.IsActiveInScene();
    Vec2 pressed;
    for (const Side& side : sides) {
        // The on-screen keyboard takes only the letters away; the arrows go on moving.
        const KeyCode letter = areLettersTyped ? KeyCode::None : Keys().*side.key;
        if (Input::IsHeld(letter) || Input::IsHeld(side.arrow)) leaning_ += side.way;
        if (Input::WasPressed(letter) || Input::WasPressed(side.arrow)) pressed += side.way;
    }
    // Held and freshly pressed must agree on each axis. With left held, pressing right gives 1
    // against a sum of 0, so nothing is pushed. With up held, pressing right gives 1 against 1
    // across and 0 against 1 upwards, so only the step to the right is made.
    hAxis = pressed.x == leaning_.x ? pressed.x : 0;
    yAxis = pressed.y == leaning_.y ? pressed.y : 0;
    // Only a new press claims the interface for the keys; holding one does not. Tab claims it
    // without pushing anywhere.
    if (hAxis == 0 && yAxis == 0 && !Input::WasPressed(KeyCode::Tab)) return;
    usedWASD = true;
    Saved().usingController = false;
}

// The cross wins over the stick. Both must come to rest before they push again.
void UIJoystickController::ReadPad() {
    const KeyMapperController& keys = Keys();
    const Vec2 stick = walksByKeys_ ? Vec2() : Vec2{keys.gpadHorizontal, keys.gpadVertical};
    // Below 0.5 an axis gives 0; from there on its own value is kept, so a tilt of 0.7 pushes with
    // 0.7. Each axis chooses between cross and stick for itself.
    const auto pushed = [](float cross, float tilt) { return std::abs(cross) >= 0.5f ? cross : std::abs(tilt) >= 0.5f ? tilt : 0; };
    const Vec2 push{pushed(keys.gpadDPadHorizontal, stick.x), pushed(keys.gpadDPadVertical, stick.y)};
    if (push != Vec2()) {
        leaning_ = push;
        // Going from one direction straight to another makes no fresh push, but leaning_ has
        // turned already, so the repeat follows the new one.
        if (atRestLastFrame) { hAxis = push.x; yAxis = push.y; }
    }
    // Stands before the test for pad activity because held keys repeat through it too.
    Repeat();
    atRestLastFrame = push == Vec2();
    if (!CheckForControllerActivity()) return;
    Saved().usingController = true;
    usedWASD = false;
    if (!Tracker::ST->settingsController->mouseWJoystick) Input::isCursorVisible = false;
}

// Held, a direction pushes on.
void UIJoystickController::Repeat() {
    // A fresh push starts the wait anew. ReadKeys has set both axes to 0 earlier in the frame, so
    // a repeat from the frame before is not mistaken for one.
    if (leaning_ == Vec2() || hAxis != 0 || yAxis != 0) leanTime_ = 0;
    else leanTime_ += Time::realFrame;
    if (leanTime_ < 0.4f) return;
    // Leaves about 0.3 of the 0.4 seconds, so after the first wait a push follows roughly every
    // 0.1 seconds: at 0.4, 0.5, 0.6.
    leanTime_ -= 0.1f;
    hAxis = leaning_.x;
    yAxis = leaning_.y;
}

void UIJoystickController::OpenInventory() { Shown().Bags().TurnToThings(); }
