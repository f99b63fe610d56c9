#pragma once
#include "platform/References.h"
#include "platform/Values.h"
#include <array>

class EntityController;
class Object;
class PlayerController;

// Distances, directions and neighbours on the grid of tiles, and chance. One tile is one unit wide; of points in space only x
// and y count.
namespace GF {

// A tile's place among its neighbours: itself, then the row above, beside and below it, each from the left.
inline constexpr std::array<Vec3, 9> surroundingTiles{{{0, 0}, {-1, 1}, {0, 1}, {1, 1}, {-1, 0}, {1, 0}, {-1, -1}, {0, -1}, {1, -1}}};

// The tiles around a place, ring after ring: `moveLimit` and `moveCountOffset` rings in all, but none without a move limit.
// `trimEnds` leaves out the place itself, `addLastSpiralHalf` adds the next ring but for its last tile.
List<Vec2> GetSpiralNum(int moveLimit, float positionX, float positionY, int moveCountOffset, bool trimEnds, bool addLastSpiralHalf);
Vec2 NextDirection(float x, float y);                               // on a spiral around (0, 0), which begins to the right

// ---- Free tiles: nothing that stops a walker lies on their centre

List<Vec2> GetAdjacentTiles(Handle<PlayerController> thisCont, Vec3 fromHere, bool allowThisSpot);      // near the leader
// Whether the creature could walk to this very point. The way is then in Tracker::ST->testPather. The first and the last
// argument change nothing.
bool TestRun(bool testRun, Vec3 startPos, Vec2 endPos, Handle<EntityController> eController, int capAttempts);

// ---- Points

Vec3 GetNearestTileV2Distance(const List<Vec3>& tiles, Vec3 fromHere);      // less than 1000 away, with z -1; else (0, 0, -1)
float GetAngleBetweenPoints(Vec2 vec1, Vec2 vec2);                  // 0 up, 90 left, 180 down, 270 right; in whole degrees
Vec2 rotate(Vec2 v, float delta);                                   // in degrees, to the left

// The nearest first; the list that was given is empty afterwards. In a battle the distances become those of its abilities'
// targets.
List<Handle<Object>> SortObjectsByDistance(const List<Handle<Object>>& inputList, Vec2 measureFrom);

// ---- Chance

List<Vec3> ShuffleVectorList(const List<Vec3>& vertorList);         // the same list
Vec3 RandomPointInBounds(Vec3 centre, Vec3 extents);                // extents: half the size
int DiceRoll(int timesToRoll, int diceMax);                         // the sum

// Nobody asks for these.
int ManhattanDistance2D(Cell a, Cell b);                            // in steps to the side
int ManhattanDistance3D(Cell a, Cell b);
int CalculateChebyshevDistance(int x1, int x2, int y1, int y2);     // in steps of any direction
bool GetSurroundingValidity(Vec3 fromHere);                         // one free tile at least, also `fromHere` itself
// The leader's way to the first of the free ones that it can reach. If there is none, what its last search left.
List<Vec2> GetNearestTile(Handle<PlayerController> thisCont, Vec3 fromHere, bool allowThisSpot);
Vec3 GetDirectionBetweenPoints(Vec3 pointA, Vec3 pointB);           // one unit long, or nothing if they are the same

} // namespace GF
