/*
 * Runs the wheel of eight sectors that a shoulder button opens. TakeWheel is the entry for each
 * frame: it opens the wheel if MayOpenWheel agrees, lets ChooseSector turn the sticks into
 * sector_, and ends with ExecuteRadialAction or a plain close. Both ends go through
 * ActivateRadial, which resets the choice and its clocks.
 */
#include "input/UIJoystickController.h"
#include "combat/CombatCycler.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/FixedJoystick.h"
#include "input/InteractionJoystick.h"
#include "input/KeyMapperController.h"
#include "input/Navigation.h"
#include "input/RadialController.h"
#include "platform/Time.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

bool UIJoystickController::MayOpenWheel() const {
    const SceneController& scene = Scene();
    const Handle<InteractionJoystick> disc = Shown().interactionJoystick;
    if (scene.inMenu || scene.disableAllClicking || Camps() || Navigation::Place()) return false;
    if (disc && disc->interactionJoystickInUse) return false;
    const Handle<CombatCycler> battle = scene.combatCycler;
    // In battle it opens only while the round runs, the quick slots are shown and a member of the
    // party has the turn.
    return !scene.inCombat || (battle && !battle->roundOverPreEmpt && IsOn(battle->quickSlots) && Party().partyMembers.Contains(battle->currentEntity));
}

// True means that the wheel has used this frame's input, which includes the frame in which it
// closes.
bool UIJoystickController::TakeWheel() {
    const KeyMapperController& keys = Keys();
    const Handle<RadialController> wheel = Tracker::ST->radialControllerOutside;
    if (!wheel) return false;
    if (!radialOpen) {
        if ((!keys.gpadLShoulder[0] && !keys.gpadRShoulder[0]) || !MayOpenWheel()) return false;
        ActivateRadial(true);
        return true;
    }
    // Chosen before the release is looked at, so a push in the very last frame still counts.
    ChooseSector();
    // Both shoulders must be up: changing from one to the other keeps the wheel open.
    const bool isReleased = !keys.gpadLShoulder[1] && !keys.gpadRShoulder[1], isConfirmed = keys.gpadSouth[0] || keys.gpadWest[0];
    // Without a sector a confirm does nothing, and letting go just closes. Lost focus closes
    // without acting, unless the shoulders are up or a confirm came in that frame.
    if (sector_ >= 0 && (isReleased || isConfirmed)) ExecuteRadialAction();
    else if (isReleased || Input::HasLostFocus()) ActivateRadial(false);
    return true;
}

void UIJoystickController::ActivateRadial(bool myActivity) {
    RadialController& wheel = *Tracker::ST->radialControllerOutside;
    radialOpen = myActivity;
    sector_ = -1;
    wheelTime_ = restTime_ = 0;
    if (myActivity) {
        const KeyMapperController& keys = Keys();
        // Kept so that ChooseSector can tell a stick still tilted from walking from one pushed on
        // purpose.
        walkingWay_ = {keys.gpadHorizontal, keys.gpadVertical};
        if (!Scene().inCombat) Leader().StopPlayerMovement(false, false);
        wheel.Open();
    } else {
        movingUnderRadial = 0.25f;
        wheel.object.SetActive(false);
    }
    if (const Handle<FixedJoystick> stick = Shown().fixedJoystick) stick->ResetJoystick();
    Shown().SetWorldSpeed();
}

// Counter-clockwise from the top. A quick flick counts though the stick is back in the middle when the shoulder is let go.
void UIJoystickController::ChooseSector() {
    const KeyMapperController& keys = Keys();
    // The right stick counts down as positive, the left one up, hence the minus.
    const Vec2 right{keys.gpadRJoyHorizontal, -keys.gpadRJoyVertical}, left{keys.gpadHorizontal, keys.gpadVertical};
    // Each axis is tested alone: (0.4, 0.4) is no push, (0.6, 0) is one.
    const auto isPushed = [](Vec2 stick) { return std::abs(stick.x) > 0.5f || std::abs(stick.y) > 0.5f; };
    wheelTime_ += Time::realFrame;
    // Only both sticks at exactly zero count as rest. After 0.25 seconds of it the choice is
    // dropped; a half-tilted stick keeps it.
    restTime_ = right == Vec2() && left == Vec2() ? restTime_ + Time::realFrame : 0;
    // Any change of the left stick, or 0.2 seconds, ends this grace.
    const bool stillWalks = left == walkingWay_ && wheelTime_ < 0.2f;
    if (isPushed(right) || (isPushed(left) && !stillWalks)) {
        const Vec2 way = isPushed(right) ? right : left;
        // Pushed right, (1, 0) gives 90 degrees, so -2, and with 8 added sector 6. Without the 8
        // the remainder would be negative.
        sector_ = (int(HalfEven(-std::atan2(way.x, way.y) * 57.29578f / 45)) + 8) % 8;
    } else if (restTime_ > 0.25f) sector_ = -1;
    Tracker::ST->radialControllerOutside->Mark(sector_);
}

void UIJoystickController::ExecuteRadialAction() {
    // Copied first, because closing sets sector_ to -1.
    const int sector = sector_;
    ActivateRadial(false);
    GameVariables& game = Variables();
    // In battle the sector is the index of a quick slot instead.
    if (const Handle<CombatCycler> battle = Scene().combatCycler) return GameVariables::Press(battle->quickSlots->Child(sector));
    // 0 is up, 2 left, 4 down and 6 right.
    switch (sector) {
        case 0: game.AttemptAction(); break;
        case 1: game.AttemptLore(); break;
        case 2: game.AttemptStealth(); break;
        case 3: game.AttemptTalent(); break;
        case 4: game.AttemptCamp(); break;
        case 5: game.AttemptMap(); break;
        case 6: game.AttemptTorch(); break;
        case 7: game.AttemptSearch(); break;
    }
}
