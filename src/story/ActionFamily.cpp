#include "story/ActionFamily.h"
#include "platform/Log.h"

DESCRIBE(TriggerActions);
DESCRIBE(InvokerActions);

static const ClassInfo& FamiliesOf(const ClassInfo& carrier) {
    return &carrier == &TriggerController::StaticInfo() ? TriggerActions::StaticInfo() : InvokerActions::StaticInfo();
}

bool ScriptedActions::Exists(const ClassInfo& carrier, const std::string& action) {
    return carrier.FindOperation(action) || Families::Has(FamiliesOf(carrier), action);
}

std::string ScriptedActions::ProblemOf(const ClassInfo& carrier, const std::string& action) {
    return action.empty() || Exists(carrier, action) ? "" : "there is no scripted action " + action;
}

static void PerformNow(Component& carrier, const std::string& action) {
    if (carrier.Info().FindOperation(action)) carrier.Call(action);
    else if (Component* family = Families::Find(FamiliesOf(carrier.Info()), carrier.object, action)) family->Call(action);
    else Log::Error("There is no scripted action \"", action, "\" for ", carrier.object.name, ".");
}

static Routine PerformLater(Handle<Component> carrier, std::string action, float delay) {
    co_await Seconds(delay);
    if (carrier) PerformNow(*carrier, action);
}

void ScriptedActions::Perform(Component& carrier, const std::string& action, float delay) {
    if (action.empty()) return;
    if (delay > 0) carrier.Run(PerformLater(carrier, action, delay));
    else PerformNow(carrier, action);
}
