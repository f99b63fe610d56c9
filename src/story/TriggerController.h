#pragma once
#include "platform/Component.h"

class Clip;
class DialogueGraph;
class PointLight;
class SpriteRenderer;

// A place or thing that sets off scripted actions: its own, and those of the families in ActionFamily.h. An action finds what
// it works with in the fields behind them. The leader meets what is in view: a trigger has a renderer, if only an empty one.
class TriggerController : public Component {
    DESCRIBED(TriggerController)

    // When it fires
    FIELD(Handle<class BoxCollider>, colliderBounds);       // its area; without one nobody walks into it
    FIELD(bool, triggerByUse);                      // only by pressing, and then each time
    FIELD(bool, combatStart);                       // when a battle begins
    FIELD(float, initialDelay);                     // seconds from meeting it until it fires
    FIELD(bool, onThisTrigger);                     // the leader is in it, and it has fired

    // What it does then
    FIELD(std::string, invokeFunction);             // its action
    FIELD(float, invokeDelay);                      // after so many seconds
    FIELD(bool, makeInstant);                       // at once, before anything else happens
    FIELD(std::string, invokeSecondaryFunction);    // what actions run that wait for something, once it is so
    FIELD(std::string, invokeFunctionOnConstant);   // again and again while the leader is in it
    FIELD(float, checkRate);                        // every so many seconds; 0: every frame
    FIELD(float, checkTimer);
    FIELD(std::string, invokeFunctionOnLeave);      // when the leader leaves
    FIELD(bool, hasUpdate);                         // it does something in every frame, but only once it has fired
    FIELD(bool, activateOtherTrigger);              // wakes otherTriggers
    FIELD(Handle<SpriteRenderer>, revealObject);    // appears as the leader comes near: inputInt is how far one sees it
    FIELD(Color, alpahaValue, Color{1, 1, 1, 0});
    FIELD(Handle<Object>, questTrigger);            // its QuestTrigger is told: some goals are to come here
    FIELD(bool, setTutorialObj, true);              // a tutorial may wait for it

    // When it is over. Scenes remember which of their triggers are on.
    FIELD(bool, disableFirstTime);                  // after the first time; not for an action that takes time itself
    FIELD(bool, neverDisable);                      // whatever the last one says
    FIELD(bool, neverDisableEvenOnCompletion);      // nor when what it waits for is so
    FIELD(bool, disableOnLeave);
    FIELD(bool, disableAfterUseTrigger);            // for whoever throws a lever that fires it
    FIELD(bool, addToEnableList);                   // once it has fired, it is on at every visit
    FIELD(bool, removeOnThisAfterTriggered);        // its trap may spring again at once

    // What its actions work with
    FIELD(Handle<Object>, inputGameObject);
    FIELD(std::string, findName);                   // of the object to put there as it fires
    FIELD(std::string, reflectionGameObject);       // likewise: the interface's field that knows it
    FIELD(int, reflectionGameObjectIndex, 9999);    // its place there, if that is a list
    FIELD(std::string, inputName);
    FIELD(std::string, inputName2);
    FIELD(int, inputInt);
    FIELD(float, amount);
    FIELD(float, amount2);
    FIELD(bool, genericBool);
    FIELD(bool, genericBool2);
    FIELD(bool, genericBool3);
    FIELD(Vec3, locationPos);
    FIELD(List<std::string>, listOfStrings, newList);
    FIELD(List<std::string>, strings, newList);
    FIELD(List<int>, listOfInts, newList);
    FIELD(List<Handle<Object>>, multipleObjects, newList);
    FIELD(List<Handle<TriggerController>>, otherTriggers, newList);
    FIELD(List<Ref<Clip>>, audioClips, newList);
    FIELD(Ref<DialogueGraph>, dialogue);
    FIELD(Handle<class TimelinePlayer>, director);
    FIELD(Handle<class SecretController>, secretLink);
    FIELD(Handle<class TrapController>, trapLink);          // the trap that it carries
    FIELD(Handle<PointLight>, lightLink);

    std::string Problem(const Object* bearer) const override;
    void BecameVisible() override;
    void BecameInvisible() override;
    void Update() override;

    void TriggerInitiate();                         // fires
    void DisableTrigger();                          // after its first time, if it has only one
    void LeftTrigger();                             // the leader has left its area
    void SendAMessage(const std::string& messageToSend);        // runs its action of that name, now

    // Somebody or something of this scene, not of the party; the last of one name is meant. None: nobody is called that.
    Handle<Object> GetEntity(const std::string& thisEntity) const;
    Handle<Object> GetEntityOrLeader(const std::string& thisEntity) const;      // "Player" is the leader
    void SetOthers(bool areActive) const;           // all of otherTriggers
    void Complete();                                // what it waited for is so: the others wake, and it is done

    // ---- Its own actions
    void InitiateTriggerIfActive() { if (object.IsActiveInScene()) TriggerInitiate(); }
    void SetTriggerActive() { SetOthers(true); }
    void DeactivateTriggers() { SetOthers(false); }
    void CountdownToSecondaryEvent();               // amount counts up to amount2
    void ConditionalRestore();                      // clicks and buttons, unless the party sits
    void ActivateBinaryChoice();                    // asks before it runs the action `inputName`; the caller writes the question
    void UnloadCombat();
    void Blank() {}

    // Nobody asks for these.
    void SendUIMEssage(const std::string& sendThis);            // runs the interface's operation of that name

private:
    Routine TriggerInitiateIE();
    void Fire(bool isInstant);
    void FindObject();
    void Reveal();
    Routine waiting_;
};
