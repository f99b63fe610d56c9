/*
 * Turns a click on this object into a use of linkedTrigger. The release of the button decides: a
 * leader within useRange uses it at once, while one already sent here takes the use along as a
 * callback. While visible, the object keeps linkedTrigger in the scene's list of nearby ones.
 */
#include "story/TriggerUseController.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PlayerController.h"
#include "input/InteractionJoystick.h"
#include "magic/SpellDetails.h"
#include "story/TriggerController.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

DESCRIBE(TriggerUseController);

void TriggerUseController::BecameVisible() {
    if (const Handle<SceneController> scene = SceneController::sceneController) scene->nearbyTriggerUseController.Add(linkedTrigger);
}

void TriggerUseController::BecameInvisible() {
    if (const Handle<SceneController> scene = SceneController::sceneController) scene->nearbyTriggerUseController.Remove(linkedTrigger);
}

// Neither the press nor its end sends the leader off.
void TriggerUseController::OnMouseDown() { Leader().upClickDamper = 2; }

void TriggerUseController::OnMouseUp() {
    const SceneController& scene = Scene();
    // A release refused here or by the spell test leaves the joystick disc open and upClickDamper
    // unchanged.
    if (Camps() || scene.dialogueOpen || scene.disableAllClicking || scene.disableUIClicking) return;
    if (Tracker::ST->spellDetails->castingSpell) return;
    if (const Handle<InteractionJoystick> disc = Shown().interactionJoystick; disc && disc->interactionJoystickInUse) {
        disc->CleanseInteraction();
        disc->CloseDisc();
    }
    // Only x and y count: at the default range of 1.89, offsets of 1 and 1.5 give about 1.80, near
    // enough.
    if (Distance(Vec2(Leader().object.Position()), Vec2(object.Position())) <= useRange) Use();
    else if (Leader().IsSentTo(object, useRange)) Leader().GoAndUse(object, useRange, [it = Handle<TriggerUseController>(*this)] { it->Use(); });
    Leader().upClickDamper = 2;
}

void TriggerUseController::Use() const {
    Leader().StopPlayerMovement(false, false);
    linkedTrigger->TriggerInitiate();
    linkedTrigger->DisableTrigger();
}
