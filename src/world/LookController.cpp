/*
 * Lets a thing of the scene watch an object and throw its own toggle when the conditions around it
 * fit. Each frame Update counts down the turning delay, then puts each condition that is switched
 * on to Answer, which throws the toggle only if it stands the other way. TurnAfter runs before the
 * test for light, so that test sees the picture of this frame.
 */
#include "world/LookController.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PlayerController.h"
#include "magic/SpellDetails.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/ToggleLight.h"
#include "world/SceneController.h"
#include "world/ToggleBase.h"
#include "world/ToggleController.h"

DESCRIBE(LookController);

void LookController::Start() {
    if (!lookAtObject) lookAtObject = Tracker::ST->player;
    if (!myToggle) myToggle = Get<ToggleController>();
    if (!mySpriteRenderer) mySpriteRenderer = Get<SpriteRenderer>();
}

void LookController::ClickWithToggleState(bool toggleCheck) {
    if (myToggle->toggleBase->toggleState == toggleCheck) myToggle->Throw();
}

// Being called switches on. Not being called switches off only if there is a mySpace and the
// leader is outside it; without one, the toggle stays on.
void LookController::Answer(bool isCalled) {
    if (isCalled) ClickWithToggleState(false);
    else if (mySpace && !mySpace->Bounds().Contains(Vec2(Tracker::ST->player->Position()))) ClickWithToggleState(true);
}

// Whatever it began while a battle loads would be lost in it.
void LookController::Update() {
    if (Leader().enteringBattle) return;
    delayTimer -= Time::frame;
    // TurnAfter stores the old side before it reads the new one, so a change shows up here one
    // frame later and starts the delay anew.
    if (onRight != previousDirection) delayTimer = lookDelay;
    const float distance = Distance(Vec2(lookAtObject->Position()), Vec2(object.Position()));
    const bool hasTorch = Tracker::ST->toggleLight->torchStatus;
    if (affectedByMoisture) Answer(Scene().thisScene && Scene().thisScene->tempHumidity == 0.001f);
    if (followsEntity) TurnAfter();
    // With affectedByTorchOn a lit torch calls it; with affectedByTorchOff alone, a missing one
    // does. If both are set, the lit torch counts.
    if (affectedByTorchOn || affectedByTorchOff) Answer(hasTorch == affectedByTorchOn && distance < distanceToTorchAffect);
    if (affectedByLight) Answer(LookingAtPlayer() && Tracker::ST->spellDetails->lightTimer < 1 && distance < effectRange);
    if (!myPartner) return;
    const bool areBothOn = myToggle->toggleBase->toggleState && myPartner->myToggle->toggleBase->toggleState;
    Show(onePartnerOn, areBothOn);
    Show(bothPartnersOff, !areBothOn);
}

// ---- Which way it looks

bool LookController::IsMirrored() const {
    const Handle<Object> carrier = checkMyParentsXScale ? object.Parent() : Handle<Object>(const_cast<Object&>(object));
    return carrier && carrier->LocalScale().x == -1;
}

void LookController::TurnAfter() {
    // Mirroring swaps the pictures: for a target on the right and a scale of -1, the left image is
    // chosen, which then appears to look right.
    if (delayTimer <= 0) mySpriteRenderer->sprite = onRight != IsMirrored() ? rightLookImage : leftLookImage;
    previousDirection = onRight;
    onRight = lookAtObject->Position().x >= object.Position().x;
    myToggle->cannotBeClicked = LookingAtPlayer();
}

// Compares with where the target is now, not with onRight, so it is false while a turn is still
// delayed. A target straight above or below counts as right.
bool LookController::LookingAtPlayer() const {
    const bool isToTheRight = lookAtObject->Position().x >= object.Position().x;
    return mySpriteRenderer->sprite == (isToTheRight != IsMirrored() ? rightLookImage : leftLookImage);
}
