/*
 * Decides when an Invoker acts, and holds the searches and actions it brings itself. Enabled looks
 * up the entity and runs Act at once or after invokeDelay; Act hands functionToInvoke to
 * ScriptedActions by name. The mark `activated` links this with DestroyMe: it is taken away while
 * a delay runs, and a copy is not removed until it is back.
 */
#include "story/Invoker.h"
#include "core/GFLookups.h"
#include "core/Tracker.h"
#include "exploration/PlayerController.h"
#include "platform/Animator.h"
#include "platform/Log.h"
#include "presentation/CameraController.h"
#include "story/ActionFamily.h"
#include "story/TriggerController.h"
#include "world/ContainerDataHandler.h"
#include "world/EntityController.h"
#include "world/SceneController.h"
#include "world/ToggleController.h"

std::string Invoker::Problem(const Object*) const { return ScriptedActions::ProblemOf(StaticInfo(), functionToInvoke); }

void Invoker::Enabled() {
    // An entity that is already set is kept, so the search by name is not repeated at later
    // activations.
    if (!entity && !entityName.empty()) entity = Object::FindActive(entityName);
    if (functionToInvoke.empty()) Log::Line("Sent a NULL invoke with ", invokeDelay, " delay");
    else if (invokeDelay > 0) {
        // Without this, DestroyMe could remove a copy before its delay is over, and the action
        // would be lost.
        activated = false;
        Log::Line("Used INVOKER as an Invoke ", functionToInvoke);
        CallLater("Act", invokeDelay);                          // also if it is switched off meanwhile
        ScriptedActions::Await(invokeDelay);
    } else {
        Log::Line("Used INVOKER as an SEND MESSAGE: ", functionToInvoke);
        Act();
    }
}

// Actions that take time take the mark away until they are over.
void Invoker::Act() {
    // Set before the action runs and not after it, so that an action that takes time can clear the
    // mark again and have it last.
    activated = true;
    ScriptedActions::Perform(*this, functionToInvoke);
}

Handle<Object> Invoker::GetEntity(int indexToUse) {
    GetEntityByString(listOfThings[indexToUse]);
    activated = true;
    return entity;
}

Handle<Object> Invoker::GetEntityByString(const std::string& nameToUse) {
    if (const Handle<Object> found = GF::GetEntity(nameToUse, true)) entity = found;
    return entity;
}

Routine Invoker::DestroyMe(float timeToWait) {
    Log::Line("Beggining wait to Destroy");
    co_await RealSeconds(timeToWait);
    while (!activated && !IsGone()) co_await RealSeconds(0.01f);
    if (!IsGone()) DestroyMeNow();
}

void Invoker::DestroyMeNow() {
    Log::Line("DESTROYING!!!!!!!!");
    object.Destroy();
    activated = true;
}

// ---- Actions

void Invoker::ResetValues() {
    // "Player" as entityName takes the entity that Enabled found; as substituteName it takes the
    // leader from the Tracker. With neither, nothing is reset and the action just counts as done.
    const Handle<Object> leader = entityName == "Player" ? entity : substituteName == "Player" ? Tracker::ST->player : Handle<Object>();
    if (leader) {
        PlayerController& controller = *leader->Get<PlayerController>();
        // 3.5 belongs to an animation speed of 1: MovePlayer in LeaderInvokers divides by the same
        // number, so the two places have to change together.
        controller.moveSpeed = 3.5f;
        controller.anim->speed = 1;
        Tracker::ST->cameraController->followTarget = leader;
        Tracker::ST->cameraController->cameraMoveSpeed = 10;
    }
    activated = true;
}

// Needs two entries: who gets the message, then the message. If the first is not found, GetEntity
// returns the entity set before.
void Invoker::ActiavteFunctionOnEntity() { GetEntity(0)->Get<EntityController>()->SendMessageMe(listOfThings[1]); }

template <class Act> static void WithTriggers(const List<std::string>& names, Act&& act) {
    const Handle<ContainerDataHandler> containers = SceneController::sceneController->containerDataHandler;
    if (!containers) return;                            // an arena
    const List<Handle<Object>> triggers = containers->triggerContainerTransform->Children();
    // Triggers that share a name are all acted on. A handle is tested first because it may have
    // become empty through an earlier act.
    for (const std::string& name : names)
        for (const Handle<Object>& trigger : triggers) if (trigger && trigger->name == name) act(*trigger);
}

void Invoker::ActivateTriggers() {
    WithTriggers(listOfThings, [](Object& trigger) {
        Log::Line("Enabling: ", trigger.name);
        trigger.SetActive(true);
    });
    activated = true;
}

void Invoker::InitiateTriggerIfActive() {
    // Hidden triggers are passed over; ActivateTriggers is what switches them on.
    WithTriggers(listOfThings, [](Object& trigger) { if (trigger.IsActiveInScene()) trigger.Get<TriggerController>()->TriggerInitiate(); });
    activated = true;
}

void Invoker::TriggerToggle() {
    // Walks over a copy, so that a Throw that changes the list of nearby toggles does not disturb
    // the loop. listOfThings needs an entry for the present activationCount, which is not raised
    // here.
    for (const Handle<ToggleController>& toggle : SceneController::sceneController->nearbyToggleController.Copy())
        if (toggle->object.name == listOfThings[activationCount]) toggle->Throw();
    activated = true;
}
