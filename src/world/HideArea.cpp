/*
 * Shows the cover at Start, then destroys it if the player's position hits thisRoomCollider.
 */
#include "world/HideArea.h"
#include "core/Tracker.h"
#include "platform/Collider.h"

DESCRIBE(HideArea);

void HideArea::Start() {
    if (thisTilemapRenderer) thisTilemapRenderer->SetEnabled(true);
    const auto room = Physics::At(Tracker::ST->player->Position(), Layers::Named({"Holding"}));
    if (room && &room->collider == thisRoomCollider.OrNull()) object.Destroy();
}
