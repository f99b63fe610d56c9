#pragma once
#include "platform/Layers.h"
#include "platform/Shapes.h"
#include <memory>

// What a query met.
struct Hit {
    void* owner = nullptr;
    Vec2 point;
    float part = 0;         // of the way: 0 when its start is covered, 1 when only its end touches
    Cell cell;              // of tile walls: the one that was met
};

// Everything in one world that can stand in the way, seen from above: only x and y count.
//
// Edges and corners belong to a collider: a line that touches one hits, one that starts inside hits at its start, and one
// without length tests its point. A collider without area is never hit, and a line with an end that is no number hits
// nothing. Every change counts in the very next query.
//
// Of several at one point the one with the smaller depth comes first, as it lies nearer to the viewer; then the older one.
class Queries {
public:
    Queries();
    ~Queries();

    // ---- Colliders, by the number that they are given when added. Each lies on one layer, from 0 to 31.

    int Add(void* owner, int layer, Shape shape, float depth);
    void Place(int collider, Shape shape, float depth);         // after it moved, turned, grew or changed its form

    // Tile walls are one collider of many cells, each filled from edge to edge. The position is that of the lower left
    // corner of cell (0, 0), its z is the depth. A line hits the whole once, at the first wall.
    int AddTiles(void* owner, int layer, Vec3 position);
    void PlaceTiles(int tiles, Vec3 position);
    void SetWall(int tiles, Cell cell, bool isWall);
    std::vector<Cell> WallsTouching(int tiles, const Shape& area) const;        // x first, then y; also while switched off

    // Of either kind.
    void SetLayer(int collider, int layer);
    void Switch(int collider, bool isOn);
    void Remove(int collider);

    // ---- Questions

    std::optional<Hit> First(Vec2 from, Vec2 to, Layers layers) const;
    std::optional<Hit> First(Vec2 point, Layers layers) const { return First(point, point, layers); }
    std::vector<Hit> All(Vec2 from, Vec2 to, Layers layers) const;              // each collider once, in order from the start
    std::vector<Hit> All(Vec2 point, Layers layers) const { return All(point, point, layers); }
    bool IsBlocked(Vec2 from, Vec2 to, Layers layers) const;                    // whether there is a hit, sooner than First can tell
    std::vector<void*> Touching(const Shape& area, Layers layers) const;        // the owners, by depth and age
    bool IsOpen(const Box& area, Layers layers) const;                          // true only if nothing at all comes near it

private:
    struct State;
    std::unique_ptr<State> state_;
};
