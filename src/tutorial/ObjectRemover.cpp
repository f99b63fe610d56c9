/*
 * Hides or clears things on a press, as its three independent switches tell; several may act in
 * the same press.
 */
#include "tutorial/ObjectRemover.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PlayerController.h"

DESCRIBE(ObjectRemover);

void ObjectRemover::OnMouseDown() {
    if (killAll) Leader().Call("KillEveryone");
    if (removeObjects) for (const Handle<Object>& thing : gosToRemove) Show(thing, false);
    if (removeTracker) Show(Tracker::ST->bugCatcher, false);
}
