/*
 * Turns keys and pointer into the leader's walk and actions. Direction keys write into the same
 * on-screen stick that a finger would push, while the pointer passes through press, hold, mark and
 * release, in that order within a frame. NotePress has to run before ReadPointer, because
 * startedOverUI decides whether a press may move the leader at all. Walking by hand and walking to
 * a thing exclude each other: leading the leader over the ground drops its errand.
 */
#include "exploration/PlayerController.h"
#include "core/GameVariables.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "input/ButtonLocationManager.h"
#include "input/FixedJoystick.h"
#include "input/InteractionJoystick.h"
#include "input/KeyMapperController.h"
#include "input/Navigation.h"
#include "input/UIJoystickController.h"
#include "magic/SpellDetails.h"
#include "platform/Content.h"
#include "platform/Input.h"
#include "platform/Screen.h"
#include "platform/Time.h"
#include "presentation/CameraController.h"
#include "story/TriggerController.h"
#include "ui/HelpWindow.h"
#include "ui/UIController.h"
#include "world/SceneController.h"
#include "world/SecretController.h"
#include "world/TrapController.h"

// Whoever chooses the target of a spell does not send the leader anywhere.
static bool IsAiming() { return Tracker::ST->spellDetails->castingSpell; }

bool PlayerController::IsTextBeingTyped() const { return IsOn(Shown().inputScroll); }

// Stricter than TakesClicks alone: a stick in use, a text field, a dialogue, the inventory, a menu
// or a place held by Navigation each take the hands away.
bool PlayerController::AreHandsFree() const {
    const UIState& shown = Shown();
    if (fixedJoystick->joyStickInUse || (shown.interactionJoystick && shown.interactionJoystick->HoldsHands()) || !Scene().TakesClicks()) return false;
    return !IsTextBeingTyped() && !IsOn(shown.dialogueScroll) && !shown.inventoryToggle && !shown.aMenuIsOpen() && !shown.screenIsCoveredByMenu && !Navigation::Place();
}

// ---- Keys for actions

void PlayerController::ReadCommandKeys() {
    const KeyMapperController& keys = Keys();
    GameVariables& game = *gameVariables;
    if (Input::WasPressed(keys.inventoryKey)) Tracker::ST->uiJoystickController->OpenInventory();
    if (Input::WasPressed(keys.questsKey)) {
        Shown().questStartNum = 0;
        UI().ToggleQuests();
    }
    // While a target is being chosen, the key works even if the hands are not free otherwise.
    if (Input::WasPressed(keys.repeatSpellKey) && !Scene().inCombat && (IsAiming() || AreHandsFree())) Tracker::ST->spellDetails->RepeatSpell();
    if (Input::WasPressed(KeyCode::Slash)) OpenInstructions();
    if (Input::WasPressed(keys.stealthKey)) game.AttemptStealth();
    if (Input::WasPressed(keys.torchKey)) game.AttemptTorch();
    if (Input::WasPressed(keys.talentKey)) game.AttemptTalent();
    if (Input::WasPressed(keys.campKey)) game.AttemptCamp();
    if (Input::WasPressed(keys.searchKey)) game.AttemptSearch();
    if (Input::WasPressed(keys.actionKey)) game.AttemptAction();
    if (Input::WasPressed(keys.loreKey)) game.AttemptLore();
}

// The guide; pressed again, it closes.
void PlayerController::OpenInstructions() {
    if (const Handle<HelpWindow> help = Shown().alertScroll->Get<HelpWindow>()) help->Open();
}

// ---- Keys to walk by: they push the stick

void PlayerController::ReadDirectionKeys() {
    const KeyMapperController& keys = Keys();
    const bool up = Input::IsHeld(keys.upKey) || Input::IsHeld(KeyCode::UpArrow), down = Input::IsHeld(keys.downKey) || Input::IsHeld(KeyCode::DownArrow);
    const bool left = Input::IsHeld(keys.leftKey) || Input::IsHeld(KeyCode::LeftArrow), right = Input::IsHeld(keys.rightKey) || Input::IsHeld(KeyCode::RightArrow);
    const bool isAnyHeld = up || down || left || right;
    FixedJoystick& stick = *fixedJoystick;
    if (isAnyHeld && AreHandsFree()) {
        stick.direction = {};
        // Each pair counts only if its opposite is not held. Left and up give (-100, 99.95); left
        // and right together give nothing, so the leader does not walk.
        if (left && !right) stick.direction += {-100, -0.05f};
        if (up && !down) stick.direction += {0, 100};
        if (down && !up) stick.direction += {0, -100};
        if (right && !left) stick.direction += {100, -0.05f};
        keyboardMovement = stick.direction != Vec2();
        if (!keyboardMovement) stick.SimulatePointerUp();           // opposite keys
    }
    // keyboardMovement outlasts the keys by one step: it is still true in the frame in which the
    // last key is let go, and that leads to the tidying up below, which runs once.
    if (!keyboardMovement) return;
    if (Scene().TakesClicks() && !Shown().inventoryToggle) JoyStickDirectionMove(stick.direction, false);
    if (isAnyHeld) return;

    // The walk is halted here only if joyMask finds nothing where the leader stands.
    if (Scene().TakesClicks() && !Physics::At(object.Position(), joyMask)) StopPlayerMovement(false, false);
    keyboardMovement = false;
    Input::ResetAxes();
    // The keys have borrowed the stick, so it must be handed back as unused, or AreHandsFree would
    // go on refusing.
    stick.joyStickInUse = stick.controllerInUse = false;
    stick.controllerLastFrame = true;
    stick.direction = {};
    if (Scene().TakesClicks()) stick.SimulatePointerUp();
}

// ---- The pointer

static bool IsStickHidden() { return Tracker::ST->buttonLocManager && Tracker::ST->buttonLocManager->useDynamicThumbstick; }

// pressedOnLeft holds for one call only. pressDamper is lowered before Press sets it to 1, so it
// is 0 again in the next call, and both together mark a release in the very frame of the press.
void PlayerController::ReadPointer() {
    pressedOnLeft = false;
    --pressDamper;
    const bool isPressed = Input::WasPressed(KeyCode::Mouse0), isHeld = Input::IsHeld(KeyCode::Mouse0), isReleased = Input::WasReleased(KeyCode::Mouse0);
    if (!isPressed && !isHeld && !isReleased) return;
    if (isPressed) Press();
    // Comes before MarkPlace, which reads the click point as GoToLocation has left it.
    if (isHeld) Hold(UI().IsPointerOverUIObjectSansThumbstick());
    if (isPressed) MarkPlace();
    if (!isReleased) return;
    if (!startedOverUI) Release();
    // Cleared only after Release has been decided, so a drag that began on the interface stays
    // without effect to its end.
    startedOverUI = false;
}

void PlayerController::Press() {
    if (Shown().aMenuIsOpen() || !Scene().TakesClicks() || doNotMove || clickDamper > 1 || UI().IsPointerOverUIObjectSansThumbstick()) return;
    // The stick belongs to the left quarter: on a screen 1920 wide, a press at 479 counts and one
    // at 480 does not.
    if (Input::Pointer().x >= float(Screen::width / 4)) return;
    pressedOnLeft = true;
    pressDamper = 1;
    if (IsStickHidden()) fixedJoystick->AppearAt(Input::Pointer());
}

// Runs in each frame in which the button is down, so the way follows the pointer. actionWalkLock
// keeps it from leading the leader off while the button that sent it to a thing is still held.
void PlayerController::Hold(bool isOverInterface) {
    if (startedOverUI || IsAiming() || Shown().aMenuIsOpen() || !Scene().TakesClicks() || doNotMove || clickDamper > 1 || isOverInterface || fixedJoystick->joyStickInUse || actionWalkLock) return;
    GoToLocation(false);
    ForgetActions();
}

void PlayerController::MarkPlace() {
    if (startedOverUI || !Scene().TakesClicks() || doNotMove || Shown().IsPointerOverUIObject() || IsStickHidden() || Time::scale == 0 || actionWalkLock) return;
    // On a straight walk the mark lies at the exact point, otherwise on the whole tile.
    if (const Handle<Object> mark = Content::Template("Prefabs/Highlighters/position_highlighter"))
        mark->Copy(movingInStraightLine ? Vec3(clickPointFloat, -1) : Vec3(float(clickPointX), float(clickPointY), -1))->SetActive(true);
}

void PlayerController::Release() {
    if (IsStickHidden()) {
        // A press and release within one frame is left to the stick, which has only just appeared.
        if (pressedOnLeft || pressDamper >= 1) return;
        fixedJoystick->Disappear();
    }
    // IsSentTo sets upClickDamper to 2, so that letting go over a thing does not also send the
    // leader to the ground beneath it. WalksToAct protects an errand under way in the same manner.
    if (upClickDamper > 0 || IsAiming() || WalksToAct() || Shown().aMenuIsOpen() || !Scene().TakesClicks() || doNotMove || Shown().IsPointerOverUIObject()) return;
    const Vec2 place = GF::SafeScreenToWorldPoint(*camController->thisCamera, Input::Pointer());
    if (!fixedJoystick->joyStickInUse && !actionWalkLock) {
        ForgetActions();
        clickPointFloat = HalfAway(place);
        GoToLocation(true);
        // The cross tells the player that no way was found or that the chosen tile is blocked. It
        // lies where the pointer was, not on the rounded place.
        if (movementList.IsEmpty() || Physics::At(clickPointInt, ignoreMask)) GF::XMarkTarget(Vec3(place, -1));
    }
    // Outside the condition above, so traps answer even while the stick is in use or the walk is
    // locked.
    UseTrapsAt(place);
}

// A trap's area is larger than what can be seen of it.
void PlayerController::UseTrapsAt(Vec2 place) {
    // Goes through a copy, so using a trap may change the list without upsetting the loop.
    for (const Handle<SecretController>& secret : SceneController::sceneController->nearbySecretController.Copy()) {
        if (!secret || secret->m_SecretType != SecretController::SecretType::Trap || !secret->triggerController) continue;
        const Handle<TrapController> trap = secret->triggerController->trapLink;
        if (!trap || !trap->thisCollider || !trap->thisCollider->Bounds().Contains(place)) continue;
        if (trap->IsReached()) trap->OnMouseDown();
        else trap->OnMouseUp();
    }
}
