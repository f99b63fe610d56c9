/*
 * Finds who can carry out a scripted action by its name and has it done, now or later. The
 * carrier's own operations come first, then the families for its kind. Actions put off move a
 * shared mark to the latest time due, and AreAwaited compares that with the clock.
 */
#include "story/ActionFamily.h"
#include "core/GFText.h"
#include "core/Parts.h"
#include "platform/Log.h"
#include "platform/Time.h"
#include "platform/World.h"

DESCRIBE(TriggerActions);
DESCRIBE(InvokerActions);

static const ClassInfo& FamiliesOf(const ClassInfo& carrier) {
    // Only TriggerController itself gets the trigger families; every other carrier counts as an
    // invoker.
    return &carrier == &TriggerController::StaticInfo() ? TriggerActions::StaticInfo() : InvokerActions::StaticInfo();
}

static bool Exists(const ClassInfo& carrier, const std::string& action) {
    return carrier.FindOperation(action) || Families::Has(FamiliesOf(carrier), action);
}

std::string ScriptedActions::ProblemOf(const ClassInfo& carrier, const std::string& action) {
    return action.empty() || Exists(carrier, action) ? "" : "there is no scripted action " + action;
}

// Whoever has it: the carrier itself, or a member of its families
static Component* Performer(Component& carrier, const std::string& action) {
    if (action.empty()) return nullptr;
    // An operation of the carrier's own wins over one of the same name in a family.
    if (carrier.Info().FindOperation(action)) return &carrier;
    Component* const family = Families::Find(FamiliesOf(carrier.Info()), carrier.object, action);
    if (!family) Log::Error("There is no scripted action \"", action, "\" for ", carrier.object.name, ".");
    return family;
}

void ScriptedActions::Perform(Component& carrier, const std::string& action) {
    if (Component* performer = Performer(carrier, action)) performer->Call(action);
}

void ScriptedActions::PerformLater(Component& carrier, const std::string& action, float delay) {
    Component* performer = Performer(carrier, action);
    if (!performer) return;
    performer->CallLater(action, delay);
    Await(delay);
}

static ClassWide<double> lastIsDue;
// The mark only moves forward: 5 seconds asked at 10 make it 15, and 2 seconds asked at 11 leave
// it there.
void ScriptedActions::Await(float delay) { lastIsDue = std::max(*lastIsDue, Time::game + double(delay)); }
bool ScriptedActions::AreAwaited() { return lastIsDue > Time::game; }

Vec3 ScriptedActions::PlaceIn(std::string_view text, float z) {
    const std::vector<std::string_view> parts = Parts(text);
    if (parts.size() < 2) Log::Error("\"", text, "\" is no place: it should read \"12/-3\".");
    // A text that is too short is logged but still gives a place: "12" becomes 12, 0 and the given
    // z.
    return {GF::FixParse(parts[0]), parts.size() > 1 ? GF::FixParse(parts[1]) : 0, parts.size() > 2 ? GF::FixParse(parts[2]) : z};
}
