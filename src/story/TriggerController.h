#pragma once
#include "platform/Component.h"

// A place or thing that sets off scripted actions.
class TriggerController : public Component {
    DESCRIBED(TriggerController)
    FIELD(Handle<class TrapController>, trapLink);          // the trap that it carries
    FIELD(Handle<class BoxCollider>, colliderBounds);       // its area; without one nobody walks into it
    FIELD(bool, onThisTrigger);                     // the leader is in it, and it has fired
    FIELD(bool, triggerByUse);                      // only by pressing
    FIELD(bool, neverDisable);
    FIELD(bool, disableOnLeave);
    FIELD(std::string, invokeFunctionOnLeave);      // its operation of that name runs when the leader leaves
    FIELD(std::string, inputName);                  // what its actions work with
    FIELD(int, inputInt);
    std::string Problem(const Object* bearer) const override;
    void TriggerInitiate();                         // fires
    void DisableTrigger();                          // after its first time, if it has only one
    void LeftTrigger();                             // the leader has left its area
    void SendAMessage(const std::string& messageToSend);        // runs its operation of that name
    void ActivateBinaryChoice();                    // asks before it runs the action `inputName`; the caller writes the question
    void UnloadCombat();
    FIELD(bool, combatStart);                       // fires when a battle begins
};
