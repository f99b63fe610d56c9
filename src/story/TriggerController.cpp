/*
 * Takes a trigger from coming into view to being used up. In view it is enabled and listed with
 * the scene as nearby. TriggerInitiate fires it at once or after initialDelay, and Fire sets
 * onThisTrigger, which lets Update repeat invokeFunctionOnConstant and the revealing. What a
 * trigger does is kept as names that ScriptedActions carries out; the last methods here are such
 * actions themselves, and SetOthers and Complete help those of other classes.
 */
#include "story/TriggerController.h"
#include "core/GameVariables.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/BinaryChoiceController.h"
#include "platform/Clip.h"
#include "platform/Collider.h"
#include "platform/Graphic.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "platform/Timeline.h"
#include "story/ActionFamily.h"
#include "story/DialogueGraph.h"
#include "ui/BattleControls.h"
#include "ui/UIController.h"
#include "world/ContainerDataHandler.h"
#include "world/Nearby.h"
#include "world/SceneController.h"
#include "world/SecretController.h"
#include "world/TrapController.h"

DESCRIBE(TriggerController, TriggerInitiate, InitiateTriggerIfActive, SetTriggerActive, DeactivateTriggers, CountdownToSecondaryEvent,
         ConditionalRestore, ActivateBinaryChoice, UnloadCombat, Blank);

// Gives the first problem found, and an empty text if there is none. The four names of actions
// come first, then the field of the interface that FindObject will look up.
std::string TriggerController::Problem(const Object*) const {
    for (const std::string* action : {&invokeFunction, &invokeSecondaryFunction, &invokeFunctionOnConstant, &invokeFunctionOnLeave})
        if (const std::string problem = ScriptedActions::ProblemOf(StaticInfo(), *action); !problem.empty()) return problem;
    if (!reflectionGameObject.empty() && !UIController::OwnerOf(reflectionGameObject))
        return "the interface has no field " + reflectionGameObject;
    return "";
}

// ---- In view

// Nothing to see, and yet it comes into view with the first corner of its area: the middle may lie beyond the edge of a wide screen.
class TriggerArea : public Renderer {
    DESCRIBED(TriggerArea, Renderer)
    Box Bounds() const override { return Get<BoxCollider>()->Bounds(); }
};
DESCRIBE(TriggerArea);

static constexpr Nearby<TriggerController> inView{&SceneController::nearbyTriggers, &SceneController::nearbyTriggerController};

void TriggerController::BecameVisible() {
    inView.Enter(*this);
    SetEnabled(true);
}

void TriggerController::BecameInvisible() {
    inView.Leave(*this);
    SetEnabled(false);
}

// ---- Firing

// One delay at a time: whoever stays in it for a while meets it in every frame.
void TriggerController::TriggerInitiate() {
    // Fire(true) means without delay. Putting the trigger away is then left to DisableTrigger,
    // while TriggerInitiateIE sees to it itself.
    if (initialDelay == 0) Fire(true);
    else if (!waiting_.IsRunning()) waiting_ = Run(TriggerInitiateIE());
}

Routine TriggerController::TriggerInitiateIE() {
    co_await Seconds(initialDelay);
    // Leaving here fires nothing and uses nothing up. The wait is over, though, so the next
    // TriggerInitiate starts the whole delay again.
    if (Leader().enteringBattle || Camps()) co_return;          // what happens only once waits until the party is back, or gets up
    Fire(false);
    if (disableFirstTime && !neverDisable) object.SetActive(false);
}

void TriggerController::Fire(bool isInstant) {
    Log::Line(object.name, " was Activated");
    // Comes before the action, which may need the inputGameObject found here.
    FindObject();
    if (hasUpdate) SetEnabled(true);
    // Once onThisTrigger is set the action does not run again, except for triggers that are used
    // by hand. The quest and the tutorial below are served in either case.
    if ((!onThisTrigger || triggerByUse) && !invokeFunction.empty()) {
        Log::Line("Hit a Trigger:", object.name);
        if (disableFirstTime) Leader().combatSafety = std::max(Leader().combatSafety, 0.5f);        // no battle takes it away
        // makeInstant counts only without initialDelay. After one, invokeDelay is still added: 2
        // and then 1 make 3 in all.
        if (isInstant && makeInstant) ScriptedActions::Perform(*this, invokeFunction);
        else ScriptedActions::PerformLater(*this, invokeFunction, invokeDelay);
        if (isInstant && addToEnableList)
            if (const List<std::string>& awake = Scene().thisScene->_lookup_triggersToEnable;
                !awake.Contains(object.name)) awake.Add(object.name);
        onThisTrigger = true;
        if (activateOtherTrigger) SetOthers(true);
    }
    if (questTrigger) questTrigger->Call("LocationTrigger");
    if (setTutorialObj || !isInstant) Variables().tutorialObject = object;
}

void TriggerController::FindObject() {
    // Both ways may be filled in; the field of the interface then has the last word.
    if (!findName.empty()) inputGameObject = Object::FindActive(findName);
    if (reflectionGameObject.empty()) return;
    const Described& shown = UI().Having(reflectionGameObject);
    // 9999 says that the field holds a single object; any other number is a place in a list. If
    // the field is not of that kind, inputGameObject stays as it was.
    if (reflectionGameObjectIndex == 9999) {
        if (const auto* one = FieldOf<Handle<Object>>(shown, reflectionGameObject)) inputGameObject = *one;
    } else if (const auto* all = FieldOf<List<Handle<Object>>>(shown, reflectionGameObject))
        inputGameObject = (*all)[reflectionGameObjectIndex];
}

// Only for triggers without delay: one that still waits would be switched off before it has fired.
void TriggerController::DisableTrigger() { if (initialDelay == 0 && disableFirstTime && !neverDisable) object.SetActive(false); }

// ---- While the leader is in it

void TriggerController::Update() {
    if (!onThisTrigger) return;
    if (checkRate > 0) checkTimer -= Time::frame;
    // With checkRate 0 this runs in every frame. With 0.5 and frames of 0.2 the timer goes 0.3,
    // 0.1, -0.1 and the third frame acts; it then starts from 0.5 again, without the 0.1 that was
    // too much. The revealing keeps the same pace.
    if (checkTimer > 0 && checkRate != 0) return;
    checkTimer = checkRate;
    if (!invokeFunctionOnConstant.empty()) ScriptedActions::PerformLater(*this, invokeFunctionOnConstant, invokeDelay);
    if (revealObject) Reveal();
}

void TriggerController::Reveal() {
    const float distance = Distance(Vec2(revealObject->object.Position()), Vec2(Leader().object.Position()));
    // inputInt is the distance at which nothing is left to see: with 4, a leader 1 away gives
    // 0.75, and one 4 away gives 0.
    alpahaValue.a = 1 - distance / float(inputInt);
    revealObject->SetEnabled(true);
    revealObject->color = alpahaValue;
}

void TriggerController::LeftTrigger() {
    if (hasUpdate) SetEnabled(false);
    if (!revealObject) return;
    alpahaValue.a = 0;
    revealObject->color = alpahaValue;
}

// ---- For its actions

void TriggerController::SendAMessage(const std::string& messageToSend) { ScriptedActions::Perform(*this, messageToSend); }

void TriggerController::SendUIMEssage(const std::string& sendThis) { UI().SendMessageMe(sendThis); }

Handle<Object> TriggerController::GetEntity(const std::string& thisEntity) const {
    Handle<Object> found;
    const Handle<ContainerDataHandler> places = Scene().containerDataHandler;
    if (!places) return found;                              // an arena
    // The search does not stop at a match, so among equal names the last one wins: a hero goes
    // before a townsman, and other objects before both.
    for (const Handle<Object>& place : {places->townsfolkContainerTransform, places->entityContainerTransform,
                                        places->heroContainerTransform, places->otherObjectsTransform})
        if (place) for (const Handle<Object>& thing : place->Children()) if (thing->name == thisEntity) found = thing;
    return found;
}

Handle<Object> TriggerController::GetEntityOrLeader(const std::string& thisEntity) const {
    return thisEntity == "Player" ? Tracker::ST->player : GetEntity(thisEntity);
}

void TriggerController::SetOthers(bool areActive) const {
    // A copy is walked, since waking or stopping a trigger may change the list; those that are
    // gone are skipped.
    for (const Handle<TriggerController>& other : otherTriggers.Copy()) if (other) other->object.SetActive(areActive);
}

void TriggerController::Complete() {
    SetOthers(true);
    if (!neverDisableEvenOnCompletion) object.SetActive(false);
}

// ---- Its own actions

void TriggerController::CountdownToSecondaryEvent() {
    // With amount2 at 3 and amount at 0, two calls only count; the third performs the action and
    // puts the trigger away.
    if (++amount < amount2) return;
    ScriptedActions::Perform(*this, invokeSecondaryFunction);
    object.SetActive(false);
}

void TriggerController::ConditionalRestore() {
    // While the party is spread or spreading nothing is given back, neither buttons nor clicks.
    if (Party().partySpread || Party().spreading) return;
    for (const Handle<Object>& button : Shown().upperLeftButtons) Show(button, true);
    Scene().disableAllClicking = false;
    Variables().SetDropDownsInteractable(true);
}

void TriggerController::ActivateBinaryChoice() {
    BinaryChoiceController& choice = *Tracker::ST->binaryChoiceController;
    SceneController& scene = Scene();
    scene.disableUIClicking = scene.disableAllClicking = scene.clickingDeactivated = true;
    // The answer's trigger and the picture are set before the choice is switched on, so that it
    // appears complete.
    choice.triggerToCall = inputName;
    if (choice.tutorialImage) choice.tutorialImage->object.SetActive(scene.inCombat && inputName == "OpenATutorialTutorial");
    choice.object.SetActive(true);
}

void TriggerController::UnloadCombat() {
    Scene().disableAllClicking = false;
    Shown().InBattle().UnloadCombat(false);
}
