/*
 * Turns a finger's drag or a pad's left stick into a direction and passes it to the leader frame
 * by frame. Both kinds of input write direction and joyStickInUse, which Update reads before it
 * calls JoyStickDirectionMove. A press has to store joystickPosition first, since Push measures
 * from it. Lifting the finger and releasing the pad both lead to SimulatePointerUp, which centres
 * the handle, restores the drag threshold and stops the leader.
 */
#include "input/FixedJoystick.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PlayerController.h"
#include "input/ButtonLocationManager.h"
#include "input/KeyMapperController.h"
#include "input/Navigation.h"
#include "input/UIJoystickController.h"
#include "platform/Animator.h"
#include "platform/Element.h"
#include "platform/Input.h"
#include "platform/Interface.h"
#include "platform/Log.h"
#include "platform/Preferences.h"
#include "ui/UIController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

DESCRIBE(FixedJoystick, SimulatePointerUp, ResetJoystick);

static bool IsRefused() { return SceneController::sceneController->disableAllClicking; }
static bool IsUnseen() { return Tracker::ST->buttonLocManager && Tracker::ST->buttonLocManager->useDynamicThumbstick; }

void FixedJoystick::Created() { if (!background) background = Get<Element>(); }

Element& FixedJoystick::Background() const { return *background; }

// ---- A finger on it

void FixedJoystick::OnPointerDown(PointerEvent& event) {
    if (IsRefused()) return;
    joystickPosition = Background().object.Position();
    OnDrag(event);
    joyStickInUse = true;
    Interface::dragThreshold = float(Variables().dragThreshold / 6);         // it answers to smaller movements
}

void FixedJoystick::OnDrag(PointerEvent& event) { if (!IsRefused() && joyStickInUse) Push(event.position); }
void FixedJoystick::OnPointerUp(PointerEvent&) { if (!IsRefused()) SimulatePointerUp(); }

void FixedJoystick::Push(Vec2 pointer) {
    // At a canvasScale of 1, a pointer 150 pixels right of the centre gives a direction of 100.
    // Its length is not limited here, unlike that of input.
    direction = (pointer - joystickPosition) / (1.5f * Shown().canvasScale);
    const Vec2 size = Background().Size();
    const float full = size.x / divider1;
    // Short of the full push this divides by full, beyond it by the length itself, so input gets
    // no longer than 1: with full at 100, a push of 50 gives 0.5 and one of 300 gives 1.
    input = direction / std::max(Length(direction), full);
    if (handle) handle->anchoredPosition = input * (size.x / divider2 * handLimitReplacer);
}

void FixedJoystick::Centre() {
    input = {};
    if (handle) handle->anchoredPosition = {};
}

// ---- Every frame

void FixedJoystick::Update() {
    if (followsPointer_) FollowPointer();
    const KeyMapperController& pad = Keys();
    const UIJoystickController& driver = *Tracker::ST->uiJoystickController;
    // controllerLastFrame stays as it is on this way out, so a pad released meanwhile still stops
    // the leader on the first frame that gets past this line.
    if (Leader().keyboardMovement || driver.radialOpen || driver.movingUnderRadial > 0 || pad.gpadNorth[1] || SceneController::sceneController->inCombat) return;
    controllerInUse = (pad.gpadHorizontal != 0 || pad.gpadVertical != 0) && !Navigation::Place();
    if (controllerInUse) {
        joyStickInUse = controllerLastFrame = true;
        direction = Vec2{pad.gpadHorizontal, pad.gpadVertical} * 100;
    } else {
        if (std::exchange(controllerLastFrame, false)) SimulatePointerUp();
        if (!joyStickInUse) return;
    }
    Leader().JoyStickDirectionMove(direction, false);
}

void FixedJoystick::SimulatePointerUp() {
    Centre();
    direction = {};
    joyStickInUse = false;
    Interface::dragThreshold = float(Variables().dragThreshold);
    if (IsUnseen()) Disappear();
    // The stick's own state is already reset above, so it comes to rest even while clicks are
    // refused; just the leader is left alone then.
    if (IsRefused()) return;
    PlayerController& leader = Leader();
    const bool sneaks = leader.myEntityController->entityState->sneaking;
    leader.baseSpeed = sneaks ? 1.75f : 3.5f;
    leader.anim->speed = sneaks ? 0.5f : 1;
    leader.pos = leader.object.Position();
    leader.movementList.Clear();
    leader.walkCounter = -1;
    leader.flipXTicker = 0;
    leader.currentlyMoving = false;
    leader.upClickDamper = 2;
}

void FixedJoystick::ResetJoystick() {
    Centre();
    joyStickInUse = false;
}

// ---- Unseen until it is needed

void FixedJoystick::AppearAt(Vec2 place) {
    UI().JoystickToggleAlpha(Preferences::GetFloat("ThumbstickOpacity", 1));
    direction = {};
    object.SetPosition(place);
    // Read after the move, or pushes would be measured from where the stick stood before.
    joystickPosition = background ? background->object.Position() : object.Position();
    joyStickInUse = followsPointer_ = true;
    Log::Line("USWE THUNMBSTICKS");
}

void FixedJoystick::FollowPointer() {
    PointerEvent event{.position = Input::Pointer()};
    followsPointer_ = Input::IsHeld(KeyCode::Mouse0);
    if (followsPointer_) OnDrag(event);
    else OnPointerUp(event);
}

void FixedJoystick::Disappear() {
    UI().JoystickToggleAlpha(0);
}
