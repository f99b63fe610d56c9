/*
 * Empties each fog cell the leader's collider touches, frame by frame. Nothing here fills a cell
 * again, so cleared ground stays clear.
 */
#include "world/FogInteractionController.h"
#include "core/Services.h"
#include "exploration/PlayerController.h"
#include "platform/Collider.h"

DESCRIBE(FogInteractionController);

void FogInteractionController::Start() {
    fogTilemap = Get<Tilemap>();
    fogCollider = Get<TileCollider>();
    fogTilemap->SetEnabled(true);
}

void FogInteractionController::Update() {
    for (const Cell cell : fogCollider->CellsTouching(*Leader().myCollider)) fogTilemap->SetTile(cell, nullptr);
}
