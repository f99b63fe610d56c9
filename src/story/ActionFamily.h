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
};

class InvokerActions : public Component {
    DESCRIBED(InvokerActions)
protected:
    Invoker& Action() const { return *Get<Invoker>(); }
};

namespace ScriptedActions {

// Whether triggers, or invokers, can do what has that name: their own operations and those of their families. Asked as content is read.
bool Exists(const ClassInfo& carrier, const std::string& action);
std::string ProblemOf(const ClassInfo& carrier, const std::string& action);     // what is wrong with the name; empty: nothing

// Does it, after so many seconds of the game. An action that nobody has is told in the log.
void Perform(Component& carrier, const std::string& action, float delay = 0);

} // namespace ScriptedActions
