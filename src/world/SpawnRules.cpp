/*
 * Lists the painted cells, each moved by one in x and y, so (4, 7) becomes (5, 8), then switches
 * the area off.
 */
#include "world/SpawnRules.h"
#include "platform/Tilemap.h"

DESCRIBE(SpawnRules);

void SpawnRules::Created() {
    if (!thisTileMap) thisTileMap = Get<Tilemap>();
    const Tilemap::CellBox all = thisTileMap->Cells();
    for (int y = all.origin.y; y < all.origin.y + all.height; ++y)
        for (int x = all.origin.x; x < all.origin.x + all.width; ++x) if (thisTileMap->HasTile({x, y})) availableTiles.Add({x + 1, y + 1, 0});
    object.SetActive(false);
}
