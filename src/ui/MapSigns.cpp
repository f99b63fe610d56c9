/*
 * Puts the signs on the map and counts what was found in the scene. PlaceMapTileMarkers goes
 * through doors, exits, containers, heroes who stay behind and at last the player, and Put drops a
 * sign where blank covers the cell. A cell of a layer holds one tile, so the order of these calls
 * decides which sign is seen. Placing does not clear the layers; DestroyMapTileMarkers does.
 */
#include "core/HeroBase.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/LoadNewArea.h"
#include "lifecycle/Database.h"
#include "platform/Label.h"
#include "platform/Tilemap.h"
#include "ui/MapController.h"
#include "world/ContainerDataHandler.h"
#include "world/DoorBase.h"
#include "world/SceneController.h"
#include "world/SecretBase.h"
#include "world/StashBase.h"
#include "world/StashController.h"

void MapController::Put(const Handle<Tilemap>& layer, Vec2 place, const Ref<Tile>& sign) const {
    if (!blank->HasTile(blank->CellAt(place))) layer->SetTile(layer->CellAt(place), sign);
}

static bool StaysBehind(const std::string& hero) {
    // The first record with this name decides; a name without a record does not stay behind.
    for (const Ref<HeroBase>& record : Saved()._heroBaseCollection)
        if (record->originalName == hero) return record->waiting || record->atKiosk;
    return false;
}

// What lies later covers what was put there before.
void MapController::PlaceMapTileMarkers() {
    const SceneController& scene = Scene();
    for (const Ref<DoorBase>& door : scene.thisScene->sceneDoors)
        if (door->discovered && !door->hidden && door->showOnMap) Put(signs, {float(door->positionX), float(door->positionY)}, greenHighLightTile);
    for (const Handle<Object>& exit : scene.exitList) {
        const Handle<LoadNewArea> way = exit && exit->IsActiveInScene() ? exit->Get<LoadNewArea>() : nullptr;
        // The enum's value is the index, so a change of its order needs the same change in
        // exitTiles.
        if (way) Put(signs, exit->Position(), exitTiles[int(way->m_ExitDirection)]);
    }
    for (const Handle<StashController>& container : scene.allStashControllers) if (container) PlaceStash(*container);
    if (const Handle<ContainerDataHandler> containers = scene.containerDataHandler; containers && containers->heroContainerTransform)
        for (const Handle<Object>& hero : containers->heroContainerTransform->Children()) if (StaysBehind(hero->name)) Put(signs, hero->Position(), charPositionTile);
    Put(signs, Tracker::ST->player->Position(), playerPositionTile);
}

void MapController::PlaceStash(const StashController& container) const {
    const StashBase& record = *container.stashBase;
    if (!record.found || !record.showOnMap || (record.empty && !record.regenerate)) return;
    // The index into stashTiles: a plain container gives 1, a plant 1 + 2 = 3, a mineral 1 + 4 =
    // 5.
    const int spent = 4, ripening = 2, growsBack = 6, kind = 1 + 2 * record.isPlant + 4 * record.isMineral;
    // What grows back may change it: a plant to 2, a mineral to 4 while it is empty. So an emptied
    // vein that regenerates shows 4, with 6 on the small layer; a full one shows 5 and 6.
    const int sign = !record.regenerate ? kind : record.isPlant ? ripening : record.isMineral && record.empty ? spent : kind;
    Put(signs, container.object.Position(), stashTiles[sign]);
    if (record.regenerate) Put(smallSigns, container.object.Position(), stashTiles[growsBack]);
}

void MapController::DestroyMapTileMarkers() {
    for (const Handle<Tilemap>& layer : {signs, smallSigns}) layer->ClearAll();
}

// Traps are no finds, and neither is what is not in this scene any more.
void MapController::ShowSecretsFound() const {
    const SceneController& scene = Scene();
    struct Count { int found = 0, all = 0; void Add(bool isFound) { found += isFound; ++all; } std::string Text() const { return std::to_string(found) + " / " + std::to_string(all); } };
    Count secrets, ore;
    for (const Ref<SecretBase>& secret : scene.thisScene->sceneSecrets) {
        const bool isDanger = secret->secretType == "Trap" || secret->secretType == "Hazard";
        // Only the name before the first slash is looked up: "Cave/2" needs a child "Cave".
        // Without a slash the whole name is used, and without a secretContainer none of these
        // count.
        if (!isDanger && scene.secretContainer && scene.secretContainer->Child(secret->secretName.substr(0, secret->secretName.find('/')))) secrets.Add(secret->found);
    }
    // Secret doors add to the same sum, found as soon as they are no longer hidden.
    for (const Ref<DoorBase>& door : scene.thisScene->sceneDoors) if (door->secret) secrets.Add(!door->hidden);
    for (const Handle<StashController>& vein : scene.allStashControllers)
        if (vein && vein->m_StashType == StashController::StashType::Ore) ore.Add(vein->stashBase->found);
    secretsFoundText->text = secrets.Text();
    oreFoundText->text = ore.Text();
}
