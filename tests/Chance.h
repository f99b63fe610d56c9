#pragma once
#include "core/Services.h"
#include "platform/World.h"
#include "exploration/PartyController.h"
#include "world/FleeController.h"
#include "world/SceneController.h"
#include "world/StashController.h"

// What chance brings into a new game, for tests that do not care about it.

// It may have held an apple, or been full.
inline void EmptySatchel() {
    for (const Handle<Object>& thing : Party().inventoryHolder->Children())
        if (const Handle<StashController> satchel = thing->Get<StashController>()) satchel->CreateDropStash(false);
}

// Whoever uses what is near could catch one of them instead.
inline void SendButterfliesAway() {
    for (const Handle<FleeController>& butterfly : SceneController::sceneController->nearbyFleeController.Copy()) if (butterfly) butterfly->object.SetActive(false);
}
