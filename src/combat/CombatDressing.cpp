/*
 * Varies an arena by sliding its ground strips sideways and strewing props and blockers over free
 * tiles. RandomizeProps leads the second part: FindFreeSpots fills allSpots, Scatter takes tiles
 * out of it as it places things, and RemoveHiddenProps then clears what would stand unseen. Tiles
 * in preservedTiles are left out, so whoever wants a tile kept must add it before RandomizeProps
 * is called.
 */
#include "combat/CombatCycler.h"
#include "combat/CombatPropController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "platform/Collider.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "platform/Tilemap.h"
#include <algorithm>

// ---- The ground

void CombatCycler::PanTileStrips() {
    if (!TileHolder) return;
    for (int i = 0; i < TileHolder->ChildCount(); ++i) {
        Object& strip = *TileHolder->Child(i);
        const Handle<Tilemap> ground = strip.Child(0)->Get<Tilemap>();
        const Tilemap::CellBox cells = ground->Cells();
        // Half the width is both the reach of the random shift and the way from the left edge to
        // the centre. Cells from -20 with a width of 40 give a half of 20 and a centre of 0.
        const float half = float(cells.width) * 0.5f, centre = float(cells.origin.x) + half;
        const float shift = Down(Random::Real(-half, half));
        Log::Line("***** ", ground->object.name, ": ", half);
        Log::Line("Random Shift: ", shift);
        const float adjusted = shift - HalfEven(tileMapPositions[i].x);
        Log::Line("Random Shift Adjusted: ", adjusted);
        // The 8 always pulls back towards the middle. With a centre of 0, an adjusted shift of 5
        // puts the strip at -3, and one of -5 puts it at 3.
        strip.SetLocalPosition({Down(adjusted - centre + (adjusted >= 0 ? -8 : 8)), 0});
        // The upper bound is not drawn, so a strip vanishes one time in seven. Water and strips
        // with "perm" in their name are exempt.
        const bool isGone = Random::Whole(0, 7) == 1, stays = strip.name == "tileStrip_Water" || strip.name.find("perm") != std::string::npos;
        if (!isGone || stays) continue;
        strip.SetActive(false);
        // Besides being switched off, the strip is moved far up, out of the arena. Whoever wants
        // it back must undo both.
        strip.SetPosition({0, 100});
    }
}

// ---- What stands on it

void CombatCycler::DisableTempBlockers() { if (tempBlockers) tempBlockers->SetActive(false); }

// Ways onto the field, the light and a camp stay free.
void CombatCycler::FindFreeSpots() {
    // Added on each call, before the tiles are tested, since isKept reads this same list.
    preservedTiles.Add(combatLight->object.Position());
    // After an ambush the two rings of tiles around the camp are kept free as well.
    if (Variables().ambushed) preservedTiles.AddAll(surroundingTilesTwoLayers);
    const auto isKept = [&](Vec2 tile) {
        for (const Vec3 kept : preservedTiles) if (SamePlace(Vec2(kept), tile)) return true;
        return false;
    };
    allSpots.Clear();
    const Tilemap::CellBox cells = entireSpawnField->Cells();
    for (int y = cells.origin.y; y < cells.origin.y + cells.height; ++y)
        for (int x = cells.origin.x; x < cells.origin.x + cells.width; ++x)
            if (const Vec2 tile{float(x + 1), float(y + 1)}; entireSpawnField->HasTile({x, y}) && !isKept(tile) && TestTileEmpty(tile, true)) allSpots.Add(tile);
}

std::vector<Handle<Object>> CombatCycler::Scatter(const Handle<Object>& models, int count) const {
    std::vector<Handle<Object>> placed;
    // Ends early when the tiles run out, so fewer things than asked for may be placed. Missing or
    // empty models place nothing.
    for (; count > 0 && models && models->ChildCount() > 0 && !allSpots.IsEmpty(); --count) {
        const int spot = Random::Whole(0, allSpots.Count());
        placed.push_back(models->Child(Random::Whole(0, models->ChildCount()))->Copy(Vec3(allSpots[spot])));
        placed.back()->SetActive(true);
        // A used tile leaves the list, so two things cannot land on the same one, not even across
        // several calls.
        allSpots.RemoveAt(spot);
    }
    return placed;
}

void CombatCycler::RandomizeProps() {
    Log::Line("-----------==================== Generating Props =======================---------------");
    // Drawn with the upper bound left out: from 3 to 6 gives 3, 4 or 5 things.
    const int props = Random::Whole(propHolderMin, propHolderMax), blockers = Random::Whole(propBlockersHolderMin, propBlockersHolderMax);
    FindFreeSpots();
    const std::vector<Handle<Object>> placed = Scatter(propHolder, props);
    // What is tall would hide whatever stands right behind it.
    const auto hides = [&](Vec2 spot) { return !TestTileEmpty(spot + Vec2{0, 1}, true) || !TestTileEmpty(spot - Vec2{0, 1}, true); };
    for (int i = 0; i < blockers; ++i) {
        // Filtered again before each single blocker, because the one before has changed what
        // stands on the field. This is also why they are scattered one by one.
        allSpots.RemoveIf(hides);
        Scatter(propBlockersHolder, 1);
    }
    DisableTempBlockers();
    RemoveHiddenProps(placed);
    for (const Handle<CombatPropController>& prop : allProps) if (prop) prop->HideMarkers();
}

// Behind a thing that is taller than itself, nobody would see it.
void CombatCycler::RemoveHiddenProps(const std::vector<Handle<Object>>& placed) const {
    const Layers markers = Layers::Named({"TransparentFX"});
    // Runs backwards, so that removing an entry does not shift those still to be looked at.
    for (int i = allProps.Count() - 1; i >= 0; --i) {
        const Handle<CombatPropController> prop = allProps[i];
        // Props that were scattered a moment ago are kept; the check is for the others in
        // allProps.
        if (!prop || std::ranges::find(placed, Handle<Object>(prop->object)) != placed.end()) continue;
        const Vec3 place = prop->object.Position();
        const auto marker = Physics::At(place, markers);
        // Only a prop further up the field than the marker's owner stands behind it. One level
        // with it or in front stays.
        if (!marker || !marker->Thing().Parent() || place.y <= marker->Thing().Parent()->Position().y) continue;
        const std::string& name = marker->Thing().name;                     // "3orHigher"
        // The first character is the height: "3orHigher" gives 3, which removes props of height 1
        // and 2 and keeps those of 3. Other marker names give 0 and remove nothing.
        const int height = int(prop->maxHeight), taller = name.ends_with("orHigher") ? name[0] - '0' : 0;
        if (height < 1 || height > 3 || taller <= height) continue;
        Log::Line(height, " REMOVING PROP FOR BEING TOO CLOSE TO ANOTHER: ", prop->object.name, " at: ", place);
        prop->object.Destroy();
        allProps.RemoveAt(i);
    }
}
