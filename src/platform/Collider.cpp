/*
 * Keeps the shapes of all colliders in one shared Queries, answers the Physics questions from it,
 * and brings the pointer's presses to objects. A collider enters when it is created, is switched
 * with its component, is placed anew when it moves and leaves when destroyed; number_ is its key
 * all that time. ScenePointer asks the same Queries through the cameras and remembers between
 * calls what was hovered and pressed.
 */
#include "platform/Collider.h"
#include "platform/Camera.h"
#include "platform/Input.h"
#include "platform/Interface.h"

DESCRIBE(Collider);
DESCRIBE(BoxCollider);
DESCRIBE(CircleCollider);
DESCRIBE(PolygonCollider);
DESCRIBE(TileCollider);

namespace {

struct Ground final : ClassWideBase {
    std::unique_ptr<Queries> queries = std::make_unique<Queries>();
    void Reset() override { queries = std::make_unique<Queries>(); }
};
// Ask for it anew each time: Reset puts another Queries in its place, and a reference kept from
// before would dangle.
Queries& Now() {
    static auto& ground = *new Ground;
    return *ground.queries;
}

// The owner comes back as a bare pointer, so Enter has to hand over the address of the Collider
// part. In TileCollider that holds with Collider as its first base.
Physics::Hit Found(const Hit& hit) { return {*static_cast<Collider*>(hit.owner), hit.point, hit.part, hit.cell}; }

std::vector<Physics::Hit> Found(const std::vector<Hit>& hits) {
    std::vector<Physics::Hit> all;
    all.reserve(hits.size());
    for (const Hit& hit : hits) all.push_back(Found(hit));
    return all;
}

} // namespace

// ---- Colliders

int Collider::Enter(Queries& queries) { return queries.Add(this, object.Layer(), ShapeInWorld(), object.Position().z); }

void Collider::Follow(Queries& queries, int number) { queries.Place(number, ShapeInWorld(), object.Position().z); }

// Enters switched off, so that a disabled collider is known but never met; Enabled switches it on.
// A second call must not enter it twice.
void Collider::Created() {
    if (number_ >= 0) return;
    number_ = Enter(Now());
    Now().Switch(number_, false);
}

void Collider::Enabled() { if (number_ >= 0) Now().Switch(number_, true); }
void Collider::Disabled() { if (number_ >= 0) Now().Switch(number_, false); }

void Collider::Destroyed() {
    if (number_ >= 0) Now().Remove(number_);
    // From here on Enabled, Disabled and Moved do nothing.
    number_ = -1;
}

// Layer and place are both renewed, as either may have changed. Reshape comes through here as
// well.
void Collider::Moved() {
    if (number_ < 0) return;
    Follow(Now(), number_);
    Now().SetLayer(number_, object.Layer());
}

Box Collider::Bounds() const { return ShapeInWorld().Bounds(); }
bool Collider::Contains(Vec2 point) const { return IsActiveAndEnabled() && ShapeInWorld().Contains(point); }
bool Collider::Touches(const Collider& other) const { return IsActiveAndEnabled() && other.IsActiveAndEnabled() && ShapeInWorld().Touches(other.ShapeInWorld()); }

// An upright rectangle stays one, which is the quickest shape.
Shape Collider::FromCorners(std::vector<Vec2> corners) const {
    for (Vec2& corner : corners) corner = object.ToWorld(corner);
    // Expects the corners in the order of BoxCollider: low, lower right, high, upper left. The
    // comparison is exact; a box turned by a quarter fails it and becomes a polygon. Mirroring can
    // swap low and high, hence the minimum and maximum below.
    const auto isUpright = [&] { return (corners[0].x == corners[3].x && corners[0].y == corners[1].y && corners[2].x == corners[1].x && corners[2].y == corners[3].y); };
    if (corners.size() == 4 && isUpright())
        return Box{{std::min(corners[0].x, corners[2].x), std::min(corners[0].y, corners[2].y)}, {std::max(corners[0].x, corners[2].x), std::max(corners[0].y, corners[2].y)}};
    return Shape::Polygon(std::move(corners));
}

Shape BoxCollider::ShapeInWorld() const {
    const Box box = Box::Around(offset, size);
    return FromCorners({box.low, {box.high.x, box.low.y}, box.high, {box.low.x, box.high.y}});
}

Shape CircleCollider::ShapeInWorld() const {
    const Vec3 scale = object.Scale();
    // A circle stays a circle under uneven scale, with the larger factor: radius 0.5 at scale (2,
    // -3) becomes 1.5.
    return Shape::Circle(object.ToWorld(offset), radius * std::max(std::abs(scale.x), std::abs(scale.y)));
}

Shape PolygonCollider::ShapeInWorld() const {
    std::vector<Vec2> corners;
    for (int i = 0; i < points.Count(); ++i) corners.push_back(points[i]);
    // Fewer than three corners enclose nothing: an empty shape.
    return corners.size() < 3 ? Shape() : FromCorners(std::move(corners));
}

// ---- Tiles

Shape TileCollider::ShapeInWorld() const {
    // One box around the whole map, which Bounds, Contains and Touches work with. Single tiles are
    // known only to the Queries.
    const Handle<Tilemap> map = Get<Tilemap>();
    return map ? Shape(map->Bounds()) : Shape();
}

int TileCollider::Enter(Queries& queries) {
    const int number = queries.AddTiles(this, object.Layer(), object.Position());
    const Handle<Tilemap> map = Get<Tilemap>();
    if (!map) return number;
    // From now on the map reports its changes to CellChanged and MapChanged; the loop below enters
    // the tiles that are there already.
    map->SetWatcher(this);
    const Tilemap::CellBox box = map->Cells();
    for (int y = 0; y < box.height; ++y)
        for (int x = 0; x < box.width; ++x)
            if (const Cell cell{box.origin.x + x, box.origin.y + y}; map->HasTile(cell)) queries.SetWall(number, cell, true);
    return number;
}

// Walls are named by cell, so a move changes only where the map lies.
void TileCollider::Follow(Queries& queries, int number) { queries.PlaceTiles(number, object.Position()); }

void TileCollider::CellChanged(Cell cell, bool isFilled) { if (number_ >= 0) Now().SetWall(number_, cell, isFilled); }

// Too much may have changed for single cells: the old entry goes and the map is read again. The
// new entry has to be given the component's present state, as Enter knows nothing of it.
void TileCollider::MapChanged() {
    if (number_ < 0) return;
    Now().Remove(number_);
    number_ = Enter(Now());
    Now().Switch(number_, IsActiveAndEnabled());
}

void TileCollider::Destroyed() {
    // First of all, so that the map does not call a collider that is gone.
    if (const Handle<Tilemap> map = Get<Tilemap>()) map->SetWatcher(nullptr);
    Collider::Destroyed();
}

std::vector<Cell> TileCollider::CellsTouching(const Collider& other) const {
    // Goes by the box around the other: a circle also gets cells that only the corners of its box
    // reach.
    return number_ < 0 || !IsActiveAndEnabled() ? std::vector<Cell>() : Now().WallsTouching(number_, Shape(other.Bounds()));
}

// ---- Questions

std::optional<Physics::Hit> Physics::Line(Vec2 from, Vec2 to, Layers layers) {
    const auto hit = Now().First(from, to, layers);
    return hit ? std::optional(Found(*hit)) : std::nullopt;
}

std::vector<Physics::Hit> Physics::LineAll(Vec2 from, Vec2 to, Layers layers) { return Found(Now().All(from, to, layers)); }
bool Physics::IsBlocked(Vec2 from, Vec2 to, Layers layers) { return Now().IsBlocked(from, to, layers); }
bool Physics::IsOpen(const Box& area, Layers layers) { return Now().IsOpen(area, layers); }
// A line of no length meets just what covers its start.
std::optional<Physics::Hit> Physics::At(Vec2 point, Layers layers) { return Line(point, point, layers); }
std::vector<Physics::Hit> Physics::AllAt(Vec2 point, Layers layers) { return LineAll(point, point, layers); }

std::vector<Handle<Collider>> Physics::Touching(const Collider& area, Layers layers) {
    std::vector<Handle<Collider>> all;
    // By the box around the area, not its exact shape.
    for (void* owner : Now().Touching(Shape(area.Bounds()), layers)) if (owner != &area) all.push_back(*static_cast<Collider*>(owner));
    return all;
}

// ---- The pointer

static bool TakesPresses(const Object& object) {
    for (int i = 0; i < object.ComponentCount(); ++i) if (object.ComponentAt(i).Info().steps.mouse) return true;
    return false;
}

// Of several at the same depth, one that does something with the press.
static Handle<Object> UnderPointer() {
    // From the last drawn to the first, so that the picture on top is asked first.
    const std::vector<Handle<Camera>> cameras = Camera::All();
    for (auto camera = cameras.rbegin(); camera != cameras.rend(); ++camera) {
        if (!(*camera)->takesPointer) continue;
        const auto hits = Physics::AllAt((*camera)->ScreenToWorld(Input::Pointer()), (*camera)->layers);
        for (const Physics::Hit& hit : hits) {
            // Relies on the hits coming nearest first. With depths 1, 1 and 4 only the first two
            // are candidates, even if the third alone handles presses.
            if (hit.Thing().Position().z > hits[0].Thing().Position().z) break;
            if (TakesPresses(hit.Thing())) return hit.Thing();
        }
        // A thing that handles no presses still hides what lies behind it and the cameras below.
        if (!hits.empty()) return hits[0].Thing();
    }
    return {};
}

static void Tell(Handle<Object> object, const char* what, void (Component::*event)()) {
    if (!object) return;
    for (int i = 0; i < object->ComponentCount(); ++i) {
        Component& c = object->ComponentAt(i);
        if (c.Info().steps.mouse) World::Guard(c, what, [&] { (c.*event)(); });
        // The event may have destroyed the object; its components must not be touched then.
        if (!object) return;
    }
}

static ClassWide<Handle<Object>> hovered, pressed;
static ClassWide<bool> beganInScene;

void ScenePointer::SendEvents() {
    const Handle<Object> under = UnderPointer();
    if (!(*hovered == under)) {
        // Kept before `hovered` is overwritten, which happens before the events, so they already
        // find the new state. Hovering does not ask whether an interface element covers the
        // pointer.
        const Handle<Object> left = *hovered;
        hovered = under;
        Tell(left, "OnMouseExit", &Component::OnMouseExit);
        Tell(under, "OnMouseEnter", &Component::OnMouseEnter);
    }
    const bool isCovered = Interface::IsPointerOver();
    if (Input::WasPressed(KeyCode::Mouse0)) {
        // A press that began on the interface leaves `pressed` empty, and its release sends
        // nothing to the scene.
        beganInScene = !isCovered;
        pressed = isCovered ? Handle<Object>() : under;
        Tell(*pressed, "OnMouseDown", &Component::OnMouseDown);
    }
    // The release goes to what is under the pointer now. Uncovered, that may be another object
    // than the pressed one; covered, it must be the same.
    if (Input::WasReleased(KeyCode::Mouse0) && *beganInScene && (!isCovered || *pressed == under)) Tell(under, "OnMouseUp", &Component::OnMouseUp);
}
