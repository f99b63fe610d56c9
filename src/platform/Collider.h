#pragma once
#include "platform/Component.h"
#include "platform/Queries.h"
#include "platform/Tilemap.h"

// What stands in the way, takes presses, or is an area to be in. It lies on its object's layer and follows it everywhere; every
// change counts in the next line. Disabled or on an inactive object it contains nothing and is never met.
class Collider : public Component {
    DESCRIBED(Collider)
    static constexpr int callOrder = -2000;         // in the way before anybody asks who stands where
    Box Bounds() const;                             // around it, also while it is off
    bool Contains(Vec2 point) const;                // edges included
    bool Touches(const Collider& other) const;

    void Created() override;
    void Enabled() override;
    void Disabled() override;
    void Destroyed() override;
    void Moved() override;

protected:
    virtual Shape ShapeInWorld() const = 0;
    Shape FromCorners(std::vector<Vec2> local) const;
    virtual int Enter(Queries& queries);
    virtual void Follow(Queries& queries, int number);
    void Reshape() { if (number_ >= 0) Moved(); }   // after a field that shapes it was changed
    int number_ = -1;                               // in the world's queries
};

class BoxCollider : public Collider {
    DESCRIBED(BoxCollider, Collider)
    FIELD(Vec2, size, Vec2{1, 1});                  // code changes it with SetSize
    FIELD(Vec2, offset);
    void SetSize(Vec2 newSize) { size = newSize; Reshape(); }
protected:
    Shape ShapeInWorld() const override;
};

class CircleCollider : public Collider {
    DESCRIBED(CircleCollider, Collider)
    FIELD(float, radius, 0.5f);                     // code changes it with SetRadius
    FIELD(Vec2, offset);
    void SetRadius(float newRadius) { radius = newRadius; Reshape(); }
protected:
    Shape ShapeInWorld() const override;
};

class PolygonCollider : public Collider {
    DESCRIBED(PolygonCollider, Collider)
    FIELD(List<Vec2>, points, newList);             // in order; code changes them with SetPoints
    void SetPoints(List<Vec2> newPoints) { points = newPoints; Reshape(); }
protected:
    Shape ShapeInWorld() const override;
};

// The tiles of the Tilemap beside it, each filled from edge to edge. Its map is neither turned nor scaled.
class TileCollider : public Collider, public Tilemap::Watcher {
    DESCRIBED(TileCollider, Collider)
    std::vector<Cell> CellsTouching(const Collider& other) const;
    void CellChanged(Cell cell, bool isFilled) override;
    void MapChanged() override;
    void Destroyed() override;
protected:
    Shape ShapeInWorld() const override;
    int Enter(Queries& queries) override;
    void Follow(Queries& queries, int number) override;
};

// Questions about what stands where. Only x and y count.
namespace Physics {

struct Hit {
    Collider& collider;
    Vec2 point;
    float part;                                     // of the way, from 0 to 1
    Cell cell;                                      // of tiles
    Object& Thing() const { return collider.object; }
};

// The first that the line from one point to the other meets; one that covers its start is met at once.
std::optional<Hit> Line(Vec2 from, Vec2 to, Layers layers);
std::vector<Hit> LineAll(Vec2 from, Vec2 to, Layers layers);        // each collider once, in order from the start
bool IsBlocked(Vec2 from, Vec2 to, Layers layers);                  // the quickest way to ask
bool IsOpen(const Box& area, Layers layers);                        // surely no line within the area is blocked
std::optional<Hit> At(Vec2 point, Layers layers);                   // nearest to the viewer
std::vector<Hit> AllAt(Vec2 point, Layers layers);
std::vector<Handle<Collider>> Touching(const Collider& area, Layers layers);    // without itself

} // namespace Physics

// Brings presses on colliders to the components of their objects: to the one nearest to the viewer, also while the world is paused.
// What an interface element covers is not pressed. The end of a press still reaches what took it, whatever has opened above it.
class ScenePointer { public: static void SendEvents(); };
