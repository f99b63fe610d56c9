/*
 * Takes the controller off the leader's animator when the director starts to play, and puts the
 * same one back when it stops or this component is disabled.
 */
#include "story/TimelineController.h"
#include "core/Services.h"
#include "exploration/PlayerController.h"
#include "platform/Animation.h"
#include "platform/Animator.h"
#include "platform/Log.h"
#include "platform/Timeline.h"

DESCRIBE(TimelineController, MoveCharacter);

void TimelineController::Enabled() { fix = true; }

void TimelineController::Update() {
    // Equal means that a change is due: playing while he still has his controller, or stopped
    // while it is gone. Both calls flip fix, so each runs once.
    if (director->IsPlaying() == fix) fix ? Take() : GiveBack();
}

void TimelineController::Take() {
    playerAnimator = Leader().anim;
    playerAnim = playerAnimator->controller;
    playerAnimator->controller = {};
    fix = false;
}

void TimelineController::GiveBack() {
    if (!fix && playerAnimator) playerAnimator->controller = playerAnim;
    fix = true;
}

void TimelineController::MoveCharacter() { Log::Line("ZOOO"); }
