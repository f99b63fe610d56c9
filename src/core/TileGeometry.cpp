#include "core/TileGeometry.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatCycler.h"
#include "core/FindPathing.h"
#include "core/Tracker.h"
#include "exploration/PlayerController.h"
#include "platform/Collider.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

static constexpr float pi = 3.1415927f;

// ---- Distances and rings

int GF::ManhattanDistance2D(Cell a, Cell b) { return std::abs(a.x - b.x) + std::abs(a.y - b.y); }
int GF::ManhattanDistance3D(Cell a, Cell b) { return ManhattanDistance2D(a, b) + std::abs(a.z - b.z); }
int GF::CalculateChebyshevDistance(int x1, int x2, int y1, int y2) { return std::max(std::abs(x2 - x1), std::abs(y2 - y1)); }

List<Vec2> GF::GetSpiralNum(int moveLimit, float positionX, float positionY, int moveCountOffset, bool trimEnds, bool addLastSpiralHalf) {
    Log::Line("Spiral move limit: ", moveLimit);
    List<Vec2> spiral(newList);
    if (moveLimit <= 0) return spiral;
    const int rings = std::max(moveLimit + moveCountOffset, 0);
    int count = (2 * rings + 1) * (2 * rings + 1);
    if (addLastSpiralHalf) count += 8 * rings - 1;
    Vec2 tile;
    for (int i = 0; i < count; ++i, tile = NextDirection(tile.x, tile.y))
        if (i > 0 || !trimEnds) spiral.Add(tile + Vec2{positionX, positionY});
    return spiral;
}

Vec2 GF::NextDirection(float x, float y) {
    if (x == 0 && y == 0) return {1, 0};
    const float side = std::atan2(y, x) / pi;           // 0 right, 0.5 above, 1 or -1 left, -0.5 below; corners lie between
    if (side >= -0.75f && side <= -0.25f) return {x + 1, y};
    if (side >= 0.25f && side < 0.75f) return {x - 1, y};
    return {x, side > -0.25f && side < 0.25f ? y + 1 : y - 1};
}

// ---- Free tiles

static bool IsFree(Vec2 tile) {
    return !Physics::IsBlocked(tile, tile, Layers::Named({"Obstructions", "Ceiling", "MinorObstructions", "Gates", "TransparentFX"}));
}

List<Vec2> GF::GetAdjacentTiles(Handle<PlayerController> thisCont, Vec3 fromHere, bool allowThisSpot) {
    List<Vec2> tiles(newList);
    if (!thisCont) return tiles;
    const Vec2 leader = Tracker::ST->player->Position();
    for (std::size_t i = allowThisSpot ? 0 : 1; i < surroundingTiles.size(); ++i) {
        const Vec2 tile = fromHere + surroundingTiles[i];
        if (Distance(leader, tile) < 100 && IsFree(tile)) tiles.Add(tile);
    }
    return tiles;
}

bool GF::GetSurroundingValidity(Vec3 fromHere) {
    return std::any_of(surroundingTiles.begin(), surroundingTiles.end(), [&](Vec3 offset) { return IsFree(fromHere + offset); });
}

List<Vec2> GF::GetNearestTile(Handle<PlayerController> thisCont, Vec3 fromHere, bool allowThisSpot) {
    if (!thisCont) return List<Vec2>(newList);
    FindPathing& paths = *thisCont->findPaths;
    for (const Vec2& tile : GetAdjacentTiles(thisCont, fromHere, allowThisSpot)) {
        Log::Line("FindPath 5");
        paths.FindPath(false, thisCont->myEntityController->entityStats, Tracker::ST->player->Position(), tile);
        if (!paths.closedList.IsEmpty()) return paths.closedList;
    }
    Log::Line("chosenTile: ", Vec2());
    return paths.closedList;
}

bool GF::TestRun(bool testRun, Vec3 startPos, Vec2 endPos, Handle<EntityController> eController, int capAttempts) {
    FindPathing& paths = *Tracker::ST->testPather;
    paths.FindPath(testRun, eController->entityStats, startPos, endPos, eController->avoidanceTiles, eController->avoidanceTilemaps, false, capAttempts);
    return !paths.closedList.IsEmpty() && SamePlace(paths.closedList.Last(), endPos);
}

// ---- Points

Vec3 GF::GetNearestTileV2Distance(const List<Vec3>& tiles, Vec3 fromHere) {
    float nearest = 1000;
    Vec2 found;
    for (const Vec3& tile : tiles)
        if (const float distance = Distance(Vec2(tile), Vec2(fromHere)); distance < nearest) {
            nearest = distance;
            found = tile;
        }
    return {found, -1};
}

float GF::GetAngleBetweenPoints(Vec2 vec1, Vec2 vec2) {
    const Vec2 way = vec2 - vec1;
    const float length = Length(way);
    float angle = length < 1e-15f ? 0 : std::acos(Clamp(way.x / length, -1.f, 1.f)) * 180 / pi;     // from the right
    if (way.y < 0) angle = -angle;
    const float fromAbove = HalfEven(angle + 270);
    return fromAbove >= 360 ? fromAbove - 360 : fromAbove;
}

Vec3 GF::GetDirectionBetweenPoints(Vec3 pointA, Vec3 pointB) {
    const Vec3 way = pointB - pointA;
    const float length = Length(way);
    return length > 0.00001f ? way / length : Vec3();
}

Vec2 GF::rotate(Vec2 v, float delta) {
    const float angle = delta * pi / 180, sine = std::sin(angle), cosine = std::cos(angle);
    return {v.x * cosine - v.y * sine, v.x * sine + v.y * cosine};
}

List<Handle<Object>> GF::SortObjectsByDistance(const List<Handle<Object>>& inputList, Vec2 measureFrom) {
    const auto distanceTo = [&](const Handle<Object>& thing) { return Distance(Vec2(thing->Position()), measureFrom); };
    const List<Handle<Object>> sorted = inputList.Copy();
    sorted.Sort([&](const Handle<Object>& a, const Handle<Object>& b) { return distanceTo(a) < distanceTo(b); });
    inputList.Clear();
    if (const auto scene = *SceneController::sceneController; scene->inCombat) {
        List<float> distances(newList);
        for (const Handle<Object>& thing : sorted) distances.Add(distanceTo(thing));
        scene->combatCycler->combatAbilities->distancesToTargets = distances;
    }
    return sorted;
}

// ---- Chance

List<Vec3> GF::ShuffleVectorList(const List<Vec3>& vertorList) {
    for (int i = 0; i < vertorList.Count(); ++i) std::swap(vertorList[i], vertorList[Random::Whole(i, vertorList.Count())]);
    return vertorList;
}

Vec3 GF::RandomPointInBounds(Vec3 centre, Vec3 extents) {
    const auto along = [](float middle, float extent) { return Random::Real(middle - extent, middle + extent); };
    const float x = along(centre.x, extents.x), y = along(centre.y, extents.y);
    return {x, y, along(centre.z, extents.z)};
}

int GF::DiceRoll(int timesToRoll, int diceMax) {
    int sum = 0;
    while (timesToRoll-- > 0) sum += Random::Whole(1, diceMax + 1);
    return sum;
}
