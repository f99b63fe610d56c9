/*
 * Gives invokers an action that starts a battle with one named creature, without its companions
 * and without an ally for the party.
 */
#include "core/Services.h"
#include "exploration/PlayerController.h"
#include "platform/Log.h"
#include "story/ActionFamily.h"
#include "world/EntityController.h"
#include "world/EntityState.h"

// What only happens on the way into the story.
class IntroInvokers : public InvokerActions {
    DESCRIBED(IntroInvokers, InvokerActions)

    void StartCombatAlone() {                               // the first of listOfThings, without any companions
        const Handle<Object> thing = Named();
        const Handle<EntityController> monster = thing ? thing->Get<EntityController>() : nullptr;
        if (!monster) return Log::Error("Nobody here is called \"", Text(0), "\": there is no battle.");
        const List<std::string>& fighters = monster->entityState->mySpawnables;
        // Cuts the list in the creature's own state, so it has to happen before the battle is
        // triggered, and it outlasts this action. Four names become one; a single name or none
        // stays as it is.
        if (fighters.Count() > 1) fighters.Resize(1);
        Leader().TriggerCombatFromOtherSource(*monster, newList);
        Done();
    }
};
DESCRIBE(IntroInvokers, StartCombatAlone);
