#pragma once
#include "core/Families.h"
#include "story/Invoker.h"
#include "story/TriggerController.h"

// Scripted actions that are alike. Scenes, talks and things name an action; it is found by that name, with nothing to be done
// anywhere else. What triggers can do and what invokers can do are families of their own, as they read other fields:
//
//     // story/Companions.cpp
//     // Scripted actions by which somebody joins, waits or leaves.
//     class CompanionTriggers : public TriggerActions {
//         DESCRIBED(CompanionTriggers, TriggerActions)
//         void SwapHeroIntoParty();                           // Trigger().inputName
//     };
//     DESCRIBE(CompanionTriggers, SwapHeroIntoParty);
//
// Where both carriers mean the same, one function serves both. Whatever a routine needs of its carrier it takes before it waits.
class TriggerActions : public Component {
    DESCRIBED(TriggerActions)
protected:
    TriggerController& Trigger() const { return *Get<TriggerController>(); }
    const std::string& Text(int index) const { return Trigger().listOfStrings[index]; }
};

class InvokerActions : public Component {
    DESCRIBED(InvokerActions)
protected:
    Invoker& Action() const { return *Get<Invoker>(); }
    void Done() const { Action().activated = true; }
    const std::string& Text(int index) const { return Action().listOfThings[index]; }
    // Whom it is about, by the name at this time's place in the list; and the same, unless it knows already.
    Handle<Object> Named() const { return Action().GetEntity(Action().activationCount); }
    Handle<Object> Known() const { return Action().entity ? Action().entity : Named(); }
};

namespace ScriptedActions {

// What is wrong with the name; empty: triggers, or invokers, can do that, by their own operations or those of their families. Asked as
// content is read.
std::string ProblemOf(const ClassInfo& carrier, const std::string& action);

// Does it now, or after so many seconds of the game, in the next frame at the earliest. What was put off happens although its
// carrier was switched off meanwhile. An action that nobody has is told in the log.
void Perform(Component& carrier, const std::string& action);
void PerformLater(Component& carrier, const std::string& action, float delay);
void Await(float delay);                            // whoever puts an action off by other means tells it here
bool AreAwaited();                                  // some that were put off are still to come

// A place as actions have it among their texts: "12/-3", perhaps with a third number.
Vec3 PlaceIn(std::string_view text, float z = -1);

} // namespace ScriptedActions
