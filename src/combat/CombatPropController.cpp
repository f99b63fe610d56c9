/*
 * Readies a prop of the field: enters it in the battle's lists, orders its sprites, wets its foot
 * and marks fighters behind its raised parts. Created stores combatCycler; where that is empty,
 * Start and the later checks take it that there is no battle. Start works out pivotYOffset,
 * footingOffset and lesserCost first, because sorting and the water test use them. SortSprites
 * leaves its result in myLayerOrder, on which SetLayerRanges builds.
 */
#include "combat/CombatPropController.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "platform/NumberText.h"
#include "platform/SpriteRenderer.h"
#include "platform/Tilemap.h"
#include "presentation/TreeShadow.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

DESCRIBE(CombatPropController);

static bool IsRaised(const SpriteRenderer& sprite) { return sprite.object.LocalPosition().y != 0; }

void CombatPropController::Created() {
    waterMask = Layers::Named({"Water"});
    if (!SceneController::sceneController->inCombat) return;
    combatCycler = Shown().combatCycler;
    if (sceneLight) combatCycler->listOfLights.Add(sceneLight);
    if (crevice) combatCycler->ventCracks.Add(object);
    combatCycler->allProps.Add(*this);
    // The highest part counts, plus one: parts at 0, 1 and 2 give 3 if maxHeight began at 0.
    for (const Handle<SpriteRenderer>& part : mySpriteRenderers) maxHeight = std::max(maxHeight, part->object.LocalPosition().y);
    maxHeight += 1;
}

void CombatPropController::Start() {
    const SpriteRenderer& foot = *mySpriteRenderers[0];
    footingOffset = foot.object.Position();
    // The factor is 1/32: a pivot.y of 16 gives 0.5, so the footing lies half a unit below the
    // first sprite's position.
    if (!doNotUseOffset && foot.sprite) pivotYOffset = foot.sprite->pivot.y * 0.03125f;
    footingOffset.y -= pivotYOffset;
    if (lesserProp) lesserCost = 100;
    SortSprites();
    CheckTileType(footingOffset);
    if (!combatCycler) SetEnabled(false);
    // Comes after sorting, which sets the orders outright and would wipe the offset. myLayerOrder
    // stays without it.
    if (applyOffset != 0) ApplyOffset(applyOffset);
}

// ---- Its place in the picture: whatever stands farther down covers it

template <class Visit> void CombatPropController::EachSprite(Visit&& visit) const {
    for (const List<Handle<SpriteRenderer>>& list : {mySpriteRenderers, overLayerSpriteRenderers, overLayerSpriteRenderers2, underLayerSpriteRenderers})
        for (const Handle<SpriteRenderer>& sprite : list) if (sprite) visit(*sprite);
}

void CombatPropController::SortSprites() {
    if (!crevice) {
        const bool isLit = treeShadow && treeShadow->fakeRimLight;
        const SpriteRenderer& measure = isLit ? *treeShadow->mySpriteRenderer : *mySpriteRenderers[0];
        // The lower the place, the higher the order: y = 2 gives -200 and y = 1 gives -100, before
        // the other terms. A lesserCost of 100 sorts a prop as if it stood one unit farther up.
        myLayerOrder = HalfEven(measure.object.Position().y * -100) - float(lesserCost) + (isLit ? 0 : pivotYOffset * -100);
    }
    const int order = int(myLayerOrder);
    for (const Handle<SpriteRenderer>& part : mySpriteRenderers) {
        part->sortingOrder = order + (!crevice && part->object.name == "waterSprite" ? 2 : 0);
        if (!overTreeLine) continue;
        part->sortingLayer = "Tops";
        part->sortingOrder += 2000;
    }
    const auto lift = [&](const List<Handle<SpriteRenderer>>& parts, int above) {
        for (const Handle<SpriteRenderer>& part : parts) {
            part->sortingLayer = "Characters";
            part->sortingOrder = order + above;
        }
    };
    lift(overLayerSpriteRenderers, 3);
    lift(overLayerSpriteRenderers2, 4);
    for (const Handle<SpriteRenderer>& part : underLayerSpriteRenderers) part->sortingOrder = order - 1;
    if (lesserProp) ++mySpriteRenderers.Last()->sortingOrder;
    if (noShadow && treeShadow) treeShadow->noShadow = true;
    if (crevice) object.SetPosition(Vec2(object.Position()));
}

void CombatPropController::ApplyOffset(int offset) { EachSprite([&](SpriteRenderer& sprite) { sprite.sortingOrder += offset; }); }

// Needs myLayerOrder from SortSprites. The mask's range, order - 1 to order + 3, takes in the body
// at order and the water at order + 2.
void CombatPropController::SetLayerRanges() {
    const int order = int(myLayerOrder);
    if (mainMask) {
        mainMask->frontLayer = mainMask->backLayer = mySpriteRenderers[0]->sortingLayer;
        mainMask->frontOrder = order + 3;
        mainMask->backOrder = order - 1;
    }
    if (treeShadow && treeShadow->mySpriteRenderer) treeShadow->mySpriteRenderer->sortingOrder = order;
    if (waterRenderer) waterRenderer->sortingOrder = order + 2;
}

void CombatPropController::HideMarkers() { for (const Handle<Object>& marker : {fourOrHigher, threeOrHigher, twoOrHigher}) if (marker) marker->SetActive(false); }

// ---- Water

void CombatPropController::SortWaterSprites() {
    if (!waterOverlay) return;
    waterOverlay->SetActive(true);
    if (waterRenderer) waterRenderer->sortingLayer = "Default";
}

void CombatPropController::CheckTileType(Vec3 position) {
    if (inWater) return SortWaterSprites();
    const Handle<Object> lake = combatCycler ? combatCycler->waterPresence : nullptr;
    if (!waterOverlay || (combatCycler && !IsOn(lake))) return;
    if (lake) position = position - lake->Position();
    const Cell cell{int(Down(position.x)) - 1, int(Down(position.y))};
    for (const Handle<Tilemap>& water : SceneController::sceneController->waterTilemaps) {
        const Ref<Tile> tile = water ? water->TileAt(cell) : nullptr;
        if (!tile || !Variables().waterTileNames.Contains(tile->name)) continue;
        // The tile decides the picture; the collider under the foot decides whether the prop
        // counts as standing in water.
        const bool isWet = bool(Physics::At(footingOffset, waterMask));
        if (isWet && crevice) {                     // water closes a crack in the ground
            // Taken off the list before it is destroyed; nothing may touch the prop after that,
            // hence the return.
            if (combatCycler) combatCycler->ventCracks.Remove(object);
            object.Destroy();
            return;
        }
        if (isWet) {
            waterOverlay->SetActive(true);
            inWater = true;
            waterTile = footingOffset;
            if (treeShadow) treeShadow->inWater = 0.1f;
        }
        WetFoot(tile->name);
    }
}

// Reads the number after the last underscore: "water_17" gives 17. Without an underscore the whole
// name is tried, since npos + 1 wraps to 0; what is no number gives 0.
static int NumberOf(std::string_view name) { return ReadWhole(name.substr(name.rfind('_') + 1)).value_or(0); }

void CombatPropController::WetFoot(const std::string& tileName) {
    if (!waterRenderer || !waterRenderer->sprite) return;
    const List<Ref<Sprite>>& atlas = Variables().waterAtlas;
    // The tile gives the base, the present sprite its place among 16: tile 32 and sprite 21 make
    // 32 + 5 = 37. A number past the atlas leaves the sprite as it is.
    const int picture = NumberOf(tileName) + NumberOf(waterRenderer->sprite->name) % 16;
    if (picture < atlas.Count()) waterRenderer->sprite = atlas[picture];
    SortWaterSprites();
}

// ---- Whom it hides

void CombatPropController::CheckForHiddenEntities() {
    if (!combatCycler) return;
    const List<Handle<CombatController>> present = combatCycler->Present();
    for (const Handle<SpriteRenderer>& part : mySpriteRenderers) {
        if (!part || !IsRaised(*part)) continue;
        const Vec3 place = part->object.Position();
        for (const Handle<CombatController>& fighter : present) {
            const Vec3 stand = fighter->object.Position();
            // Heights must match exactly, x only within half a unit: a part at x = 4 hides from
            // 3.5 to 4.5. The flag is set here but not cleared.
            if (std::abs(place.x - stand.x) <= 0.5f && place.y == stand.y) fighter->behindSomething = true;
        }
    }
}
