/*
 * Finds tiles around a place by asking the physics what lies on them, and picks one by its
 * distance. GetFreeTiles makes the list, optionally with the blockers of the fighters switched on
 * for part of the work, and the pickers choose from such a list or give noTile. GetOppositeTile
 * sorts its list by row or column and leaves the choice to GetFurthestTile. The line checks at the
 * end use the same physics, and CheckForEnemiesInPath replaces the shared list of defenders.
 */
#include "combat/CombatCalculator.h"
#include "abilities/CombatAbilities.h"
#include "combat/Battlefield.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "platform/Collider.h"
#include "rules/EntityStats.h"
#include "world/EntityController.h"

static bool IsOnField(Vec2 tile) { return Battlefield::window.Contains(HalfEven(tile)); }
// A line from the tile to itself tests just that one point.
static bool IsFree(Vec2 tile, Layers mask) { return !Physics::IsBlocked(tile, tile, mask); }

// ---- Who stands in the way

void CombatCalculator::DisableAllEntityBuffers(bool skipMine) {
    for (const Handle<EntityStats>& stats : combatCycler->allEntityStats) if (stats) stats->myBuffer->SetActive(false);
    // This comes after the loop, which has switched off everybody's blocker, and leaves the
    // current one on even if it was off before.
    if (skipMine && combatCycler->currentEntityStats) combatCycler->currentEntityStats->myBuffer->SetActive(true);
}

// ---- Free tiles

// Who stands on a tile is asked while the blockers are on; they must not hide one tile from another.
List<Vec3> CombatCalculator::GetFreeTiles(Vec3 targetPos, Handle<EntityController>, Layers checkMask, bool toggleBuffers) {
    enum class Tile { Empty, Fallen, Taken };
    const auto look = [&](Vec3 tile) {
        const std::optional<Physics::Hit> met = Physics::At(tile, checkMask);
        // Whoever's turn it is doesn't block a tile for itself. It is recognized by name.
        if (!met || (combatCycler->currentEntity && met->Thing().name == combatCycler->currentEntity->name)) return Tile::Empty;
        const Handle<CombatController> fighter = met->Thing().Get<CombatController>();
        return fighter && fighter->isDead ? Tile::Fallen : Tile::Taken;
    };
    // Two passes: the tiles are looked at while the blockers are on, and the lines to them are
    // tested after they are off. Without toggleBuffers both passes take the blockers as the caller
    // left them.
    std::vector<std::pair<Vec3, Tile>> around;
    if (toggleBuffers) combatAbilities->EnableEntityBuffers(true, true, false);
    for (const Vec3& offset : combatCycler->surroundingTiles) around.emplace_back(targetPos + offset, look(targetPos + offset));
    if (toggleBuffers) DisableAllEntityBuffers(false);

    const List<Vec3> free(newList);
    for (const auto& [tile, state] : around) {
        // A tile with a fallen fighter skips the line test, because the body itself could block
        // the line.
        const bool isFree = state == Tile::Fallen || (state == Tile::Empty && !Physics::IsBlocked(targetPos, tile, checkMask));
        if (isFree && !free.Contains(tile)) free.Add(tile);
    }
    return free;
}

List<Vec3> CombatCalculator::GetFreeTilesLimitedScope(Vec3 targetPos, Handle<EntityController> checkerEC, Layers checkMask, bool toggleBuffers,
                                              float minX, float maxX, float minY, float maxY) {
    const List<Vec3> free = GetFreeTiles(targetPos, checkerEC, checkMask, toggleBuffers);
    // The bounds themselves are outside: with a minX of 2, a tile at x = 2 is dropped.
    free.RemoveIf([&](const Vec3& tile) { return !(tile.x > minX && tile.x < maxX && tile.y > minY && tile.y < maxY); });
    return free;
}

// ---- One of several

Vec3 CombatCalculator::GetClosestTile(Vec3 startPos, const List<Vec3>& availableTiles) const {
    const Vec2 start = HalfEven(Vec2(startPos));
    Vec3 best = noTile;
    // A tile at a distance of 100 or more is never chosen. Of equally near tiles the first in the
    // list wins.
    float least = 100;
    for (const Vec3& tile : availableTiles) {
        const float distance = Distance(Vec2(tile), start);
        if (distance < least) least = distance, best = tile;
    }
    return best;
}

Vec3 CombatCalculator::GetFurthestTile(Vec3 awayFrom, Vec3, const List<Vec3>& availableTiles, Layers checkMask) const {
    Vec3 best = noTile;
    // Starting from 0 with a strict comparison rules out the tile at awayFrom itself.
    float most = 0;
    for (const Vec3& tile : availableTiles) {
        const float distance = Distance(Vec2(tile), Vec2(awayFrom));
        if (IsOnField(tile) && distance > most && IsFree(tile, checkMask)) most = distance, best = tile;
    }
    return best;
}

Vec3 CombatCalculator::GetOppositeTile(Vec3 startPos, Vec3 middlePoint, const List<Vec3>& availableTiles, Layers checkMask) const {
    const Vec2 start = HalfEven(Vec2(startPos));
    const auto isStraight = [&](const Vec3& tile) {
        // Straight means the whole row or column, on both sides of the middle. With the start at
        // (5,1) and the middle at (5,3), both (5,2) and (5,4) are straight, and (5,4) wins as the
        // further one.
        if (middlePoint.x == start.x) return tile.x == start.x;
        if (middlePoint.y == start.y) return tile.y == start.y;
        return true;
    };
    const List<Vec3> straight(newList), others(newList);
    for (const Vec3& tile : availableTiles) (isStraight(tile) ? straight : others).Add(tile);
    const Vec3 best = GetFurthestTile(start, startPos, straight, checkMask);
    return best == noTile ? GetFurthestTile(start, startPos, others, checkMask) : best;
}

// ---- Lines

bool CombatCalculator::CheckForClearPath(Vec3 startPos, Vec3 endPos, Handle<EntityController>, Layers useMask) const { return !Physics::IsBlocked(startPos, endPos, useMask); }

void CombatCalculator::CheckForEnemiesInPath(Vec3 startPos, Vec3 endPos) {
    // If the line meets no visible enemy, the list stays empty.
    defenders.Clear();
    for (const Physics::Hit& met : Physics::LineAll(startPos, endPos, Layers::all)) {
        Object& thing = met.Thing();
        if (combatCycler->enemiesList.Contains(thing) && !thing.Get<CombatController>()->hidden) defenders.Add(thing);
    }
}
