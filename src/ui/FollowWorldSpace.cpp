/*
 * After the updates, the element takes its target's screen position and scales inversely with the
 * map: 5 / 10 × 1 gives half size.
 */
#include "ui/FollowWorldSpace.h"
#include "core/Services.h"
#include "platform/Camera.h"
#include "ui/UIState.h"

DESCRIBE(FollowWorldSpace);

void FollowWorldSpace::AfterUpdate() {
    if (!objectToFollow) return;
    const Camera& map = *Shown().mapCamera;
    const float size = referenceOrthoSize / map.orthographicSize * tweakVar;
    object.SetPosition(map.WorldToScreen(objectToFollow->Position()));
    object.SetLocalScale({size, size, 1});
}
