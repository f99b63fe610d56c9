/*
 * Counts destroyTime down and, once it is used up, strikes the object from the scene's record
 * before destroying it.
 */
#include "presentation/DestroyOnTimer.h"
#include "core/SceneBase.h"
#include "platform/Time.h"
#include "world/SceneController.h"

DESCRIBE(DestroyOnTimer);

void DestroyOnTimer::Created() { thisScene = SceneController::sceneController->thisScene; }

void DestroyOnTimer::Update() {
    destroyTime -= Time::frame;
    if (destroyTime > 0) return;
    // Both lists share one index, so their entries must go together.
    if (const int place = thisScene->_lookup_entityNames.IndexOf(object.name); place >= 0) {
        thisScene->_lookup_entities.RemoveAt(place);
        thisScene->_lookup_entityNames.RemoveAt(place);
    }
    object.Destroy();
}
