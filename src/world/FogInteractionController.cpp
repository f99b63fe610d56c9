#include "world/FogInteractionController.h"
#include "core/Tracker.h"
#include "platform/Collider.h"

DESCRIBE(FogInteractionController);

void FogInteractionController::Start() {
    fogTilemap = Get<Tilemap>();
    fogCollider = Get<TileCollider>();
    if (!playerCollider) playerCollider = Tracker::ST->playerCollider;
    fogTilemap->SetEnabled(true);
}

void FogInteractionController::Update() {
    if (!playerCollider || !playerCollider->IsActiveAndEnabled()) return;
    for (const Cell cell : fogCollider->CellsTouching(*playerCollider)) fogTilemap->SetTile(cell, nullptr);
}
