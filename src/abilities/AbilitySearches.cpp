/*
 * Answers where and whom an ability can reach beyond one tile: who is near a place, which tile or
 * exit to walk to, and what so many steps lead to. Searches that need combatants as obstacles
 * switch their buffers on, ask the physics or the path finder, and switch them off before
 * returning; a new early return in between has to do the same. FindAccessable touches no buffers
 * and relies on the mask that it is given. An empty list, noTile or the combatant's own position
 * means that nothing was found.
 */
#include "abilities/CombatAbilities.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "core/FindPathing.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/TileGeometry.h"
#include "exploration/PlayerController.h"
#include "platform/Collider.h"
#include "rules/EntityStats.h"
#include "world/EntityController.h"

static Cell TileOf(Vec2 place) { return {int(HalfEven(place.x)), int(HalfEven(place.y))}; }
static Vec2 MiddleOf(Cell tile) { return {float(tile.x), float(tile.y)}; }
static Layers WallsAndFighters() { return Layers::Named({"Obstructions", "Ceiling", "Gates", "Holding", "TransparentFX"}); }

// ---- Who is near

std::vector<Handle<Object>> CombatAbilities::LookAround(Vec3 middle, bool disableOnLocation, bool getBlocked, const List<Vec3>& offsets) {
    std::vector<Handle<Object>> met;
    // This way draws no lines, so walls and people in between don't matter. A tile where nobody is
    // found adds nothing.
    if (getBlocked) {
        for (const Vec3& offset : offsets) if (const Handle<CombatController> fighter = GetEntityAtLocation(middle + offset)) met.push_back(fighter->object);
        return met;
    }
    const Handle<CombatController> inTheMiddle = disableOnLocation ? GetEntityAtLocation(middle) : nullptr;
    EnableEntityBuffers(!disableOnLocation, true, !disableOnLocation);
    // Has to follow the switching on of the buffers. Otherwise the lines, which begin in this very
    // spot, could end at the buffer of whoever stands there.
    if (inTheMiddle) Show(inTheMiddle->entityStats->myBuffer, false);
    // The first hit decides: if it is a wall, the offset yields nobody. The buffer is a child of
    // its combatant, so the parent is the one met. Two offsets may meet the same combatant;
    // GetNearbyEntities drops the repetition.
    for (const Vec3& offset : offsets)
        if (const auto hit = Physics::Line(middle, middle + offset, WallsAndFighters()); hit && hit->Thing().name.find("entityBuffer") != std::string::npos) met.push_back(hit->Thing().Parent());
    return met;
}

List<Handle<Object>> CombatAbilities::GetNearbyEntities(CombatController& cC, bool disableOnLocation, Vec3 attackerPos, int howManyTargets, bool getBlocked, bool getEnemies,
                                                        bool getAllies, bool addToDefenders, const List<Vec3>& potentialTiles) {
    const CombatCycler& battle = *combatCycler;
    const Handle<Object> own = cC.object;
    // The fallen count for their old side only while `isDead` is set as well, so that an effect
    // set off by a death still knows friend from foe.
    const auto fellAmong = [&](const List<Handle<Object>>& fallen) { return cC.isDead && fallen.Contains(own); };
    const bool isHero = battle.heroesList.Contains(own) || fellAmong(battle.deadHeroesList), isEnemy = battle.enemiesList.Contains(own) || fellAmong(battle.deadEnemiesList);
    const List<Handle<Object>> found(newList);
    // Somebody on neither side has no friends or foes. This leaves before any buffer is switched
    // and before `defenders` is touched.
    if (!isHero && !isEnemy) return found;
    // Friends are copied because the next line may add a fallen combatant, who must not get back
    // into the battle's own list. Foes are only read.
    const List<Handle<Object>> friends = (isHero ? battle.heroesList : battle.enemiesList).Copy(), foes = isHero ? battle.enemiesList : battle.heroesList;
    if (!friends.Contains(own)) friends.Add(own);

    const Vec3 middle{HalfEven(Vec2(attackerPos)), HalfEven(attackerPos.z)};
    for (const Handle<Object>& one : LookAround(middle, disableOnLocation, getBlocked, potentialTiles)) {
        // Checked before adding, so a limit of 0 finds nobody, and with a limit of 2 the third one
        // met is not even looked at.
        if (found.Count() >= howManyTargets) break;
        if (!one->Get<CombatController>()->IsPresent()) continue;           // stone
        if (((getEnemies && foes.Contains(one)) || (getAllies && friends.Contains(one))) && !found.Contains(one)) found.Add(one);
    }
    DisableAllEntityBuffers(false);
    // Adds to the defenders already chosen; nothing is cleared here.
    if (addToDefenders) combatCalculator->defenders.AddAll(found);
    return found;
}

// ---- Where to go

Vec3 CombatAbilities::GetTileInRangeThatAllowsAttack(const List<Vec3>& tilesToCheck, Handle<Object> target, Handle<CombatController> cC, Layers checkMask, float maxRange) {
    // With the buffers off, combatants don't stand in the line of sight that is tested below.
    DisableAllEntityBuffers(false);
    const Vec2 goal = HalfEven(Vec2(target->Position())), own = HalfEven(Vec2(cC->object.Position()));
    for (int i = 0; i < tilesToCheck.Count(); ++i) tilesToCheck[i].z = -1;
    // Works on the caller's list itself: what is out of range or sight of the target is gone from
    // it afterwards, and the rest has z -1.
    tilesToCheck.RemoveIf([&](const Vec3& tile) { return Distance(Vec2(tile), goal) > maxRange || Physics::IsBlocked(tile, goal, checkMask); });
    if (tilesToCheck.IsEmpty()) return CombatCalculator::noTile;

    // Several places may round to the same tile; the path finder is asked for it once.
    const List<Cell> sought(newList);
    for (const Vec3& tile : tilesToCheck) if (!sought.Contains(TileOf(tile))) sought.Add(TileOf(tile));
    EnableEntityBuffers(true, true, false);                     // nobody walks through another
    FindPathing& paths = *Variables().findPaths;
    const FindPathing::Reached reached = paths.FindAllPaths(cC->entityStats, TileOf(own), cC->entityController->avoidanceTilemaps, false, false, sought);
    DisableAllEntityBuffers(false);

    // Short ways first, and tiles at the very edge of its range: from there the fewest can strike back.
    struct Way { Cell tile; float distance; int steps; };
    std::vector<Way> ways;
    int shortest = 9999;
    for (const Vec3& place : tilesToCheck) {
        const Cell tile = TileOf(place);
        const int steps = reached.To(tile).path.Count();
        const float distance = Distance(own, MiddleOf(tile));
        if (steps == 0 || (steps > shortest && !(distance > maxRange - 1 && distance <= maxRange))) continue;
        shortest = steps;
        ways.push_back({tile, distance, steps});
    }
    // The lowest sum of straight distance and steps wins: 4 away over 4 steps makes 8 and beats 3
    // away over 6 steps, which makes 9. On a tie the tile listed first stays. Without any way,
    // min_element gives the end, hence noTile.
    const auto best = std::min_element(ways.begin(), ways.end(), [](const Way& a, const Way& b) { return a.distance + float(a.steps) < b.distance + float(b.steps); });
    return best == ways.end() ? CombatCalculator::noTile : Vec3(MiddleOf(best->tile), -1);
}

Vec3 CombatAbilities::FindClosestCombatExit(Vec2 retreatFrom) {
    const Handle<EntityController> body = combatCycler->currentEC;
    const Vec3 own = combatCycler->currentEntity->Position();
    // Only x is compared: the exit lies on the same side as the danger. With the danger at x 2 and
    // the combatant at 5, an exit at 0 counts as 15 farther, so one 18 away on the other side is
    // preferred to it at 5 + 15 = 20.
    const auto isPastDanger = [&](Vec3 exit) { return (retreatFrom.x < own.x && exit.x < own.x) || (retreatFrom.x > own.x && exit.x > own.x); };
    Vec3 best = own;
    float nearest = 100;
    EnableEntityBuffers(true, true, false);
    for (const Vec3& exit : combatCycler->fleePositions) {
        const float distance = Distance(Vec2(own), Vec2(exit)) + (isPastDanger(exit) ? 15 : 0);
        // The path test comes last, so it runs only for exits that would beat the best so far and
        // aren't blocked themselves. Exits that count 100 or more are never taken.
        if (distance >= nearest || Physics::IsBlocked(exit, exit, WallsAndFighters()) || !GF::TestRun(true, own, exit, body, 30)) continue;
        nearest = distance;
        best = exit;
    }
    DisableAllEntityBuffers(false);
    return best;
}

List<Vec2> CombatAbilities::FindAccessable(EntityStats& entityStats, Layers myMask, int maxDistance, Vec2 startingTile) const {
    const FindPathing& paths = *Leader().findPaths;
    std::vector<Cell> reached;
    const auto isKnown = [&](Cell tile) { return std::find(reached.begin(), reached.end(), tile) != reached.end(); };
    // A distance of 0 gives an empty list, without the starting tile. In the loop below, `end` is
    // fixed before a ring is worked through: if the start has 4 free neighbours, ring 0 handles
    // index 0 and ring 1 the indexes 1 to 4, while new tiles wait behind them. Indexes are used
    // because the vector may move as it grows. Since known tiles are not added again, the search
    // also ends when nothing new turns up.
    if (maxDistance != 0) reached.push_back(TileOf(startingTile));
    // Tile by tile in the order in which they are reached: those of one step more lie behind those of one step less.
    for (std::size_t i = 0, ring = 0; maxDistance > int(ring) && i < reached.size(); ++ring)
        for (const std::size_t end = reached.size(); i < end; ++i)
            for (const Cell next : paths.GetFreeSurroundingTiles(reached[i], entityStats, myMask)) if (!isKnown(next)) reached.push_back(next);
    const List<Vec2> tiles(newList);
    for (const Cell tile : reached) tiles.Add(MiddleOf(tile));
    return tiles;
}
