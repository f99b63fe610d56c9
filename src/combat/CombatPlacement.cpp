/*
 * Finds each fighter a tile and checks that it can be reached. GatherFormationInfo settles the
 * wanted tile by formation, keeps it in combatStartPosition and returns where the fighter comes
 * in. TestDestination then tries that tile and its surroundings until the path tests succeed.
 * takenSpaces and preservedTiles carry over from one fighter to the next, so the order of placing
 * affects the result.
 */
#include "combat/CombatCycler.h"
#include "combat/CombatController.h"
#include "combat/FeatController.h"
#include "combat/GenerateMonsterRoster.h"
#include "core/FindPathing.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/Services.h"
#include "core/TileGeometry.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "platform/Collider.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "platform/Tilemap.h"
#include "rules/EntityStats.h"
#include "world/EntityController.h"

static constexpr float depth = -1;
static constexpr int patience = 100;
static constexpr const char* gaveUp = "<color=red>Error: </color>Breakout 1";

// Decided by prefab name alone. A fighter without one is no ally, and featController must be set.
bool CombatCycler::IsAlly(const CombatController& fighter) const {
    const std::string& name = fighter.featController->myPrefabName;
    return !name.empty() && generateMonsterRoster->allyRoster.Contains(name);
}

// The callers here pass true for walkers, who are tested against blockMask, and false for flyers,
// who are tested against minorBlockMask.
bool CombatCycler::TestTileEmpty(Vec2 testPosition, bool blockMinor) const { return !Physics::At(testPosition, blockMinor ? blockMask : minorBlockMask); }

// ---- Where it comes in, by its formation

Vec3 CombatCycler::GatherFormationInfo(CombatController& entityToPlace) {
    using Formation = EntityStats::NaturalFormationType;
    currentEntityStats = entityToPlace.entityStats;
    // Run before the formation is read, so that a trait which changes it still counts.
    if (entityToPlace.featController) entityToPlace.featController->RunTraits("preLoad");
    const Formation formation = currentEntityStats->m_FormationType;
    Log::Line("Entry Style for ", entityToPlace.object.name, ": ", NameOf(formation));

    if (formation == Formation::Random) {
        if (Variables().ambushed) return SetRandomLocation(entityToPlace, *ambushedLineSpotsTile);
        const bool isAlly = IsAlly(entityToPlace);
        Log::Line(isAlly ? "Using Ally Spots for: " : "Using Enemy Spots for: ", entityToPlace.object.name);
        return SetRandomLocation(entityToPlace, isAlly ? *allySpots : *allSpotsTile);
    }
    if (formation == Formation::Set) {
        if (partyController->partyMembers.Contains(entityToPlace.object)) {
            const Cell tile = Variables().formationPositions[currentEntityStats->heroBase->formationIndex];
            entityToPlace.combatStartPosition = {float(tile.x), float(tile.y), depth};
        } else placementLocation = entityToPlace.combatStartPosition;
        placementLocationX = placementLocation.x;
        placementLocationY = 0;
        Log::Line(placementLocation);
        // The wanted tile is already in combatStartPosition, so the shared placementLocation can
        // now hold the point of entry.
        placementLocation = {-10, 0, depth};
    }
    return placementLocation;
}

// ---- Anywhere in an area

std::vector<Vec2> CombatCycler::SpotsOf(const Tilemap& area) const {
    // A spot is the cell's index plus one on both axes: cell (3, 2) gives (4, 3). Cells that
    // noStaticSpawns also covers are left out, if there is such a map.
    std::vector<Vec2> spots;
    const Tilemap::CellBox cells = area.Cells();
    for (int y = 0; y < cells.height; ++y)
        for (int x = 0; x < cells.width; ++x)
            if (const Cell cell{cells.origin.x + x, cells.origin.y + y}; area.HasTile(cell) && !(noStaticSpawns && noStaticSpawns->HasTile(cell)))
                spots.push_back({float(cell.x + 1), float(cell.y + 1)});
    return spots;
}

bool CombatCycler::IsTaken(Vec2 tile) const {
    for (const Vec3 taken : takenSpaces) if (SamePlace(Vec2(taken), tile)) return true;
    return false;
}

bool CombatCycler::IsOpen(const CombatController& fighter, Vec3 spot) const {
    const bool isTaken = IsTaken(spot), isBlocked = bool(Physics::At(spot, placementMask));
    const bool isProhibited = static_cast<const CombatCycler&>(*this).CheckForProhibitedTerrain(fighter.object, spot);
    if (isTaken) Log::Line("This spot is taken");
    if (isBlocked) Log::Line("This spot is blocked");
    if (isProhibited) Log::Line("This spot is prohibited");
    return !isTaken && !isBlocked && !isProhibited;
}

Vec3 CombatCycler::EntryPoint(const CombatController& fighter) const { return {IsAlly(fighter) ? -10.f : 9.f, placementLocationY, depth}; }

// Draws at random up to 100 times and removes each refused spot, so that none is drawn twice. If
// all of 30 spots are refused, it gives up with noSpot after 30 draws.
Vec3 CombatCycler::SetRandomLocation(CombatController& entityToPlace, const Tilemap& areaToPlace) {
    allSpots.Clear();
    for (const Vec2 spot : SpotsOf(areaToPlace)) allSpots.Add(spot);
    for (int triesLeft = patience; triesLeft > 0; --triesLeft) {
        if (allSpots.IsEmpty()) return noSpot;
        const int chosen = Random::Whole(0, allSpots.Count());
        const Vec3 spot = placementLocation = {allSpots[chosen], depth};
        Log::Line(triesLeft == patience ? "Where to Spawn: " : "Where to Spawn Tried Again: ", spot);
        if (IsOpen(entityToPlace, spot)) {
            // Reserved against those placed later. The fighter keeps the spot as its goal, while
            // the caller gets the point of entry.
            takenSpaces.Add(spot);
            entityToPlace.combatStartPosition = spot;
            Log::Line("PEntity Name: ", entityToPlace.object.name);
            return placementLocation = EntryPoint(entityToPlace);
        }
        allSpots.RemoveAt(chosen);
        Log::Line("Iteration: ", triesLeft - 1);
    }
    Log::Line("#1 HAD TO BREAK FOR ", entityToPlace.object.name);
    Log::Line(gaveUp);
    return noSpot;
}

// ---- Where it ends up

Vec3 CombatCycler::TestValidityOfZero(EntityController& eController, Vec3 zeroPos) const {
    const Vec3 middle = zeroPos;
    // Steps to the right past tiles that this body avoids: if those at x 0 and 1 are such tiles,
    // the result is x 2. The limit ends the walk if they never stop.
    for (int moves = 1; moves <= 1000 && eController.avoidanceTiles.Contains(eController.CheckTileType(zeroPos)); ++moves) {
        zeroPos.x += 1;
        if (moves == 1000) Log::Line(gaveUp);
    }
    // A road may run from wall to wall: then whoever shuns roads takes it all the same.
    return TestTileEmpty(zeroPos, !eController.entityStats->isFlying) ? zeroPos : middle;
}

// Its own tile first, then those around it. Monsters stay on their side.
List<Vec3> CombatCycler::FindCandidates(const CombatController& fighter) const {
    const bool blockMinor = !fighter.entityStats->isFlying;
    const Vec3 wanted = fighter.combatStartPosition;
    const List<Vec3> candidates(newList);
    const auto consider = [&](Vec3 tile) { if (TestTileEmpty(tile, blockMinor) && !IsTaken(tile)) candidates.Add(tile); };
    consider(wanted);
    // A monster that wants x 1 may use an offset of -1, which gives 0, but not -2, which gives -1.
    for (const Vec3 offset : surroundingTilesTwoLayers) if (!fighter.isMonster || wanted.x + offset.x >= 0) consider(wanted + offset);
    return candidates;
}

// testPather holds what the latest TestRun left, so this must follow a successful run before
// another one starts.
void CombatCycler::KeepLastWayFree() const { for (const Vec2 tile : Tracker::ST->testPather->closedList) preservedTilesTemp.Add(tile); }

bool CombatCycler::TryDestination(CombatController& fighter, EntityController& body, Vec3 tile, Vec3 zero) {
    fighter.combatStartPosition = tile;
    if (!GF::TestRun(true, tile, zero, body, 99)) return false;
    KeepLastWayFree();                                  // also for who only wakes there: nobody could strike it behind props
    if (fighter.entityStats->m_EntryType != EntityStats::NaturalEntryType::Static) {
        // It enters on the side of its tile: at x -10 with a tile at x 4 it starts from x 10, and
        // with a tile at x -2 from x -10.
        const float side = std::abs(fighter.object.Position().x) * (tile.x < 0 ? -1.f : 1.f);
        if (!GF::TestRun(true, {side, 0}, tile, body, 99)) {
            Log::Line(fighter.object.name, " was NOT able to find a way to ", tile);
            return false;
        }
        KeepLastWayFree();
        allSpawnPositions.Add(tile);
        fighter.object.SetPosition({side, 0});
    }
    takenSpaces.Add(tile);
    return true;
}

// Tiles to keep free gather in preservedTilesTemp and reach preservedTiles when a destination is
// found. If every candidate fails, none are kept, and combatStartPosition holds the last one
// tried.
bool CombatCycler::TestDestination(CombatController& cController, EntityController& eController) {
    const Vec3 zero = TestValidityOfZero(eController, {0, 0, depth});
    preservedTilesTemp.Clear();
    for (const Vec3 tile : FindCandidates(cController)) {
        if (!TryDestination(cController, eController, tile, zero)) continue;
        for (const Vec2 passed : preservedTilesTemp) preservedTiles.Add(passed);
        return true;
    }
    Log::Line("!!! HAD TO BREAK FOR ", cController.object.name);
    Log::Line(gaveUp);
    return false;
}
