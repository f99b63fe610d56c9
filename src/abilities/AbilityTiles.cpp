/*
 * Answers where fighters stand and which tiles are left for them, reading the lists kept in the
 * shared CombatCycler. SeemsFree and GetBehindTile build on GetEntityAtLocation, which lets a
 * hidden fighter be found only where no visible one stands. Lists of tiles are gathered first and
 * can then be thinned by the Reduce and Strip methods, which change the very list they receive.
 * Both searches around a target go through FindAround, which switches the entity buffers on for
 * its tests and off again. The rest turns down a target with a reason shown over it, and measures
 * distances to lights.
 */
#include "abilities/CombatAbilities.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "core/ScreenHelpers.h"
#include "core/TileGeometry.h"
#include "platform/Collider.h"
#include "platform/SpriteRenderer.h"
#include "text/LocalizationHelper.h"
#include "world/EntityController.h"

// Compares x and y only and skips empty handles. Nothing is rounded here, so the caller must pass
// a tile in the form in which the positions are kept.
static bool IsOneOf(const List<Handle<Object>>& all, Vec2 tile) {
    for (const Handle<Object>& one : all) if (one && Vec2(one->Position()) == tile) return true;
    return false;
}

// ---- Who stands there

Handle<CombatController> CombatAbilities::GetEntityAtLocation(Vec3 getPosition) {
    CombatCycler& battle = *combatCycler;
    battle.StandOnTiles();
    // Only the place asked for is rounded, to hundredths: 2.998 becomes 300 / 100 = 3 and still
    // meets a fighter who stands at 3.
    const Vec2 place{HalfEven(getPosition.x * 100) / 100, HalfEven(getPosition.y * 100) / 100};
    Handle<CombatController> below;                                 // whoever has dived, if nobody stands over it
    // A visible fighter is returned at once and a hidden one is merely remembered, so their order
    // in the list does not matter. The dead count only while their collider is enabled, and those
    // who fled do not count. Null means nobody.
    for (const Handle<CombatController>& fighter : battle.allCombatController) {
        if (!fighter || fighter->fled || Vec2(fighter->object.Position()) != place) continue;
        const Handle<BoxCollider> body = fighter->entityController->myCollider;
        if (fighter->isDead && !(body && body->IsEnabled())) continue;
        if (!fighter->hidden) return fighter;
        below = fighter;
    }
    return below;
}

// A hidden fighter leaves the tile looking free, so it is not given away. Incapacitated heroes are
// looked up separately, because GetEntityAtLocation passes over a dead fighter whose collider is
// off.
bool CombatAbilities::SeemsFree(Vec3 tile) {
    const Handle<CombatController> there = GetEntityAtLocation(tile);
    return (!there || there->hidden) && !IsOneOf(combatCycler->incapacitatedHeroesList, HalfEven(tile));
}

bool CombatAbilities::TestTargetValidity(const std::string& resetName, bool testHighlighted) {
    CombatCycler& battle = *combatCycler;
    const List<Handle<Object>>& defenders = combatCalculator->defenders;
    if (!defenders.IsEmpty() && (!testHighlighted || battle.highlightedOpponents.Contains(defenders[0]))) return false;
    // Must come before Clear, since the target is taken from the list that Clear empties.
    if (!defenders.IsEmpty() && defenders[0]) SayWhyNot(*defenders[0]);
    defenders.Clear();
    battle.activeAbilityName = resetName;
    const Vec3 from = battle.currentEntity->Position();
    const auto wall = Physics::Line(from, battle.releasedPos, Layers::Named({"Obstructions", "Ceiling", "Gates", "Holding"}));
    // The blocked line is drawn only for a hero who was not summoned. The answer is true with or
    // without a wall, because the target was already turned down above.
    if (wall && battle.heroesList.Contains(battle.currentEntity) && !battle.currentEntityController->summoned) {
        GF::DrawAngleLines(from, battle.releasedPos);
        GF::XMarkTarget(wall->point);
    }
    return true;
}

const char* CombatAbilities::WhyNot(Object& target) {
    CombatCycler& battle = *combatCycler;
    if (std::ranges::find(meant_, Handle<Object>(target)) == meant_.end()) return "Not this one";
    const Vec3 from = battle.currentEntity->Position();
    // The range test has to run before lastDistanceChecked is read, and declaring both in this
    // order ensures it. With a minRange of 3, a failed test at distance 2 reads as too near, and
    // one at distance 9 as out of range.
    const bool isInRange = battle.IsMyTargetInRange(from, target), isTooNear = !isInRange && battle.lastDistanceChecked < battle.minRange;
    const bool isSeen = battle.DoIHaveLineOfSight(battle.currentEntity, from, target, target.Position(), false);
    return isTooNear ? "Too near" : !isInRange ? "Out of range" : !isSeen ? "Something is in the way" : "Not this one";
}

void CombatAbilities::SayWhyNot(Object& target) {
    if (!combatCycler->currentEntityController->PlaysItself()) ShowWord(target, WhyNot(target), {1, 1, 1, 1});
}

// Null means that there is nothing to explain: no fighters are on offer, a tile is being chosen,
// or this target is among those offered.
const char* CombatAbilities::WhyNotOffered(Object& target) {
    return !OffersFighters() || combatCycler->selectTilePosition || combatCycler->highlightedOpponents.Contains(target) ? nullptr : WhyNot(target);
}

// ---- Lists of tiles

List<Vec3> CombatAbilities::GetFreeTilesInRange(Handle<Object> target, Handle<CombatController> cC, int minRange, int maxRange, Layers) {
    if (!target) return {cC->object.Position()};
    const Vec3 middle = target->Position();
    const List<Vec2> spiral = GF::GetSpiralNum(maxRange, TowardZero(middle.x), TowardZero(middle.y), 0, true, false);
    // For a minRange of 3, inner is 2 and the skip below is 4 * 2 * 3 = 24, the 8 + 16 tiles of
    // the two nearest rings. A minRange of 0 or 1 skips nothing.
    const int inner = Clamp(minRange - 1, 0, 99);
    const List<Vec3> tiles(newList);
    const int left = std::min(4 * inner * (inner + 1), 100);           // ring n has 8 n tiles; never more than the first hundred are left out
    for (int i = left; i < spiral.Count(); ++i) tiles.Add(spiral[i]);
    return tiles;
}

List<Vec3> CombatAbilities::ReduceOccupiedPositions(const List<Vec3>& positions) const {
    for (const Handle<Object>& one : combatCycler->allLivingEntitiesList) {
        // The one whose turn it is does not block its own tile, and hidden or fled fighters do not
        // block theirs.
        const Handle<CombatController> fighter = one && one != combatCycler->currentEntity ? one->Get<CombatController>() : nullptr;
        if (fighter && !fighter->fled && !fighter->hidden) positions.Remove(Vec2(one->Position()));
    }
    return positions;
}

List<Vec3> CombatAbilities::StripListOfPLayerLocs(const List<Vec3>& toStrip) const {
    // Makes no exceptions, unlike ReduceOccupiedPositions: the current and the hidden fighters
    // lose their tiles here too.
    toStrip.RemoveIf([&](const Vec3& tile) { return IsOneOf(combatCycler->allLivingEntitiesList, tile); });
    return toStrip;
}

List<Vec3> CombatAbilities::ReduceAvoidAndAdherePositions(Handle<CombatController> moveChecker, const List<Vec3>& positions) const {
    EntityController& body = *moveChecker->entityController;
    // Runs backwards because RemoveAt shifts the later entries down. Going forwards would skip the
    // tile after each one removed.
    for (int i = positions.Count() - 1; i >= 0; --i) {
        if (!body.avoidanceTiles.Contains(body.CheckTileType(positions[i]))) continue;
        combatCycler->lastResortPositions.Add(positions[i]);
        positions.RemoveAt(i);
    }
    return positions;
}

List<Vec2> CombatAbilities::GetFreeTilesFromExisting(Vec2 startPos, const List<Vec2>& startingPositions, int, Layers checkMask) const {
    const List<Vec2> clear(newList);
    for (const Vec2& tile : startingPositions) if (!Physics::IsBlocked(HalfEven(startPos), tile, checkMask)) clear.Add(tile);
    return clear;
}

template <class Fits>
List<Vec3> CombatAbilities::FindAround(Vec3 middle, const EntityController& walker, float range, bool lineOfSight, Layers mask, const List<Vec3>& offsets, Fits&& fits) {
    const Vec3 from = walker.object.Position();
    const List<Vec3> found(newList);
    // The buffers stay on for the whole loop and must be switched off before returning, so the
    // loop has no early exit.
    EnableEntityBuffers(true, true, false);
    for (const Vec3& offset : offsets) {
        const Vec3 tile = middle + offset;
        // The range is measured from the walker, not from the middle: with 3.5, a tile 3 across
        // and 1 up (about 3.16) passes, and 3 across and 2 up (about 3.61) does not. Without
        // lineOfSight the line runs from the tile to itself, so only the tile is tested.
        if (Distance(Vec2(from), Vec2(tile)) <= range && !Physics::IsBlocked(tile, lineOfSight ? from : tile, mask) && fits(tile)) found.Add(tile);
    }
    DisableAllEntityBuffers(false);
    return found;
}

List<Vec3> CombatAbilities::GetTeleportTile(Vec3 targetPos, const EntityController& checkerEC, float moveRange, bool lineOfSight, Layers checkMask, const List<Vec3>& tilesToCheck) {
    return FindAround(targetPos, checkerEC, moveRange, lineOfSight, checkMask, tilesToCheck, [](Vec3) { return true; });
}

List<Vec3> CombatAbilities::GetBehindTile(Vec3 targetPos, const EntityController& checkerEC, float moveRange, bool lineOfSight, Layers checkMask, const List<Vec3>& tilesToCheck) {
    const Vec3 middle{HalfEven(Vec2(targetPos)), HalfEven(targetPos.z)};
    const Handle<CombatController> target = GetEntityAtLocation(middle);
    if (!target) return newList;
    // Behind is judged by x alone. If the target at x 5 faces left, a tile at x 6 is behind it,
    // and tiles in its own column never are.
    const bool facesLeft = target->mySpriteRenderer->flipX;
    return FindAround(middle, checkerEC, moveRange, lineOfSight, checkMask, tilesToCheck, [&](Vec3 tile) { return facesLeft ? tile.x > middle.x : tile.x < middle.x; });
}

List<Vec3> CombatAbilities::GetRandomSurroundingTles(EntityController& entityController, int numberToGet, bool freeSpacesOnly) {
    const List<Vec3> tiles = combatCalculator->GetFreeTiles(entityController.object.Position(), entityController, entityController.moveMask, true);
    const Vec2 own = entityController.combatController->pos;
    // The number only decides whether the own tile is added: asked for 4, it joins when 2 or fewer
    // were found. The list is not cut to that number, so the caller takes what it needs from the
    // shuffled result.
    if (freeSpacesOnly) tiles.RemoveIf([&](const Vec3& tile) { return SamePlace(Vec2(tile), Vec2(combatCycler->currentEntity->Position())) || Vec2(tile) == own; });
    else if (tiles.Count() < numberToGet - 1) tiles.Add(own);
    for (int i = 0; i < tiles.Count(); ++i) tiles[i].z = -1;
    return GF::ShuffleVectorList(tiles);
}

// ---- The ground and its lights

Handle<Object> CombatAbilities::CheckForCrevice(Vec2 targetLocation) const {
    Handle<Object> found;
    for (const Handle<Object>& crack : combatCycler->ventCracks) if (crack && SamePlace(Vec2(crack->Position()), targetLocation)) found = crack;
    return found;
}

void CombatAbilities::PointOutCracks() {
    combatCycler->abilityActionText = LocalizationHelper::GetPopUp("Select a Location or Crevice", "PopUps_Main");
    // Starting again halfway would take a swollen size as the normal one. From a size of 1, each
    // crack swells towards 1.25.
    if (!swelling_.HasEnded()) return;                                  // their present size is not their own
    for (const Handle<Object>& crack : combatCycler->ventCracks) {
        if (!crack) continue;
        const float size = crack->LocalScale().x;
        swelling_ = Run(GF::ChangeSizeOverTime(crack, size, size * 1.25f, 0.1f, true));
    }
}

float CombatAbilities::DistanceFromNearestLight(const Object& entity) const {
    float nearest = 15;
    for (const Handle<PointLight>& light : combatCycler->listOfLights) if (light) nearest = std::min(nearest, Distance(Vec2(light->object.Position()), Vec2(entity.Position())));
    return nearest;
}

float CombatAbilities::DistanceFromTorch(const Object& entity) const {
    const Vec2 place = entity.Position();
    // The camp's fire takes precedence over the torch. Without a fire, combatLight must exist.
    if (combatCycler->campFire) return Distance(Vec2(combatCycler->campFire->Position()), place);
    const Vec2 torch = combatCycler->combatLight->object.Position();            // it hangs a little above its tile
    return Distance(Vec2{torch.x, HalfEven(torch.y)}, place);
}
