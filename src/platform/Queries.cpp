/*
 * Finds what a line or an area meets by looking shapes up in a fixed grid of buckets, where they
 * are entered by their bounds. Tile maps stand in a list of their own and search their walls
 * themselves; each query asks them first. Buckets hold copies of a collider's layer and number, so
 * a change of its layer or buckets has to take it out before and put it in again afterwards. A
 * number stays good until Remove, after which Add may give it out again.
 */
#include "platform/Queries.h"
#include "platform/TileWalls.h"
#include <cassert>
#include <tuple>

namespace {

struct Collider {
    std::uint32_t layer = 0;                // as a bit
    bool isOn = true;
    float depth = 0;
    std::uint64_t age = 0;                  // the older, the lower
    void* owner = nullptr;
    Cells buckets;                          // in which the shape lies
    Shape shape;
    std::unique_ptr<TileWalls> walls;       // or none

    bool IsOn(Layers layers) const { return isOn && (layer & layers.bits); }
};

// Shapes lie in buckets of 4 x 4 tiles, in each that their bounds touch. The buckets repeat every 256 tiles: every place
// has one, and places far from each other share.
constexpr int bucketSize = 4, bucketsAcross = 64;

// Tiles are centred on whole numbers and most lines run between their centres: so the borders of the buckets lie halfway.
Track InBuckets(const Segment& way, double part = 1) {
    // Tiles 0 to 3 cover -0.5 to 3.5, which becomes 0 to 1: exactly one bucket.
    const auto at = [](double x) { return (x + 0.5) / bucketSize; };
    return Track({at(way.x), at(way.y), at(way.endX), at(way.endY)}, part);
}

Cells BucketsOf(const Shape& shape) {
    if (!shape.HasArea()) return {};
    Cells cells = InBuckets({shape.Bounds().low, shape.Bounds().high}).cells;
    // Beyond 64 columns or rows the buckets repeat, and a large shape would be entered in the same
    // one twice: columns 10 to 100 are cut to 10 to 73, which is every column already.
    cells.right = std::min(cells.right, cells.left + bucketsAcross - 1);
    cells.high = std::min(cells.high, cells.low + bucketsAcross - 1);
    return cells;
}

// Parts of a way run from 0 to 1, so 2 stands for nothing met.
struct Met {
    int collider = -1;
    double part = 2;
    Cell cell;
};

} // namespace

struct Queries::State {
    // The layer is kept here as well, so that a search can pass over an entry without looking up
    // its collider.
    struct Entry { std::uint32_t layer; int collider; };
    struct Bucket {
        std::uint32_t layers = 0;           // of all entries
        std::vector<Entry> entries;
    };

    std::vector<Collider> colliders;
    std::vector<int> unused;                // numbers of removed colliders
    std::vector<int> maps;                  // those with walls
    std::vector<Bucket> buckets{bucketsAcross * bucketsAcross};
    std::uint64_t count = 0;

    // The mask wraps negative places too, -1 to 63. It works only while bucketsAcross is a power
    // of two.
    Bucket& At(int x, int y) { return buckets[(y & (bucketsAcross - 1)) * bucketsAcross + (x & (bucketsAcross - 1))]; }
    template <class Visit> void EachBucket(const Cells& cells, Visit&& visit) {
        for (int y = cells.low; y <= cells.high; ++y)
            for (int x = cells.left; x <= cells.right; ++x) visit(At(x, y));
    }

    int Add(Collider collider) {
        collider.age = ++count;
        // Without a free number a new one is made and put on the list, and both cases go on alike.
        // The vector may move here, so no reference to a collider may be kept across Add.
        if (unused.empty()) {
            unused.push_back(int(colliders.size()));
            colliders.emplace_back();
        }
        const int number = unused.back();
        unused.pop_back();
        colliders[number] = std::move(collider);
        PutIn(number);
        return number;
    }
    void PutIn(int number) {
        const Collider& c = colliders[number];
        EachBucket(c.buckets, [&](Bucket& bucket) {
            bucket.layers |= c.layer;
            bucket.entries.push_back({c.layer, number});
        });
    }
    // Needs the buckets under which the collider was put in; change them only afterwards.
    void TakeOut(int number) {
        EachBucket(colliders[number].buckets, [&](Bucket& bucket) {
            std::erase_if(bucket.entries, [&](const Entry& e) { return e.collider == number; });
            // Another entry may have the same layer, so the bit cannot just be cleared: the layers
            // are gathered again from the entries that remain.
            bucket.layers = 0;
            for (const Entry& e : bucket.entries) bucket.layers |= e.layer;
        });
    }

    // Visits the shapes that the first part of the way may meet, some more than once, as long as `visit` says so.
    template <class Visit> void EachNear(const Segment& way, double part, Layers layers, Visit&& visit) {
        // Where the buckets would repeat along the way, it is quicker to look at each shape once.
        if (std::abs(way.endX - way.x) + std::abs(way.endY - way.y) > bucketSize * bucketsAcross) {
            // The limit is 4 x 64 = 256 tiles, across and up added together. Here part is left
            // aside, so visit may get shapes that lie beyond it.
            for (int number = 0; number < int(colliders.size()); ++number)
                if (colliders[number].IsOn(layers) && !visit(number, colliders[number])) return;
            return;
        }
        const Track track = InBuckets(way, part);
        track.EachRow(track.cells, [&](int y, int left, int right) {
            for (int x = left; x <= right; ++x) {
                const Bucket& bucket = At(x, y);
                if (!(bucket.layers & layers.bits)) continue;
                for (const Entry& e : bucket.entries)
                    if ((e.layer & layers.bits) && colliders[e.collider].isOn && !visit(e.collider, colliders[e.collider])) return false;
            }
            return true;
        });
    }

    // In order along the way; at one point by depth, then by age.
    bool IsBefore(const Met& a, const Met& b) const {
        // Compared as floats, so that rounding in the last digits of the doubles does not decide
        // between shapes met at the same point; depth and age do.
        if (float(a.part) != float(b.part)) return a.part < b.part;
        const Collider &p = colliders[a.collider], &q = colliders[b.collider];
        return std::tie(p.depth, p.age) < std::tie(q.depth, q.age);
    }
    void PutInOrder(std::vector<Met>& met) const {
        std::sort(met.begin(), met.end(), [&](const Met& a, const Met& b) { return IsBefore(a, b); });
        // A shape found in several buckets has the same part, depth and age each time, so its
        // copies lie side by side after the sorting.
        met.erase(std::unique(met.begin(), met.end(), [](const Met& a, const Met& b) { return a.collider == b.collider; }), met.end());
    }
    Hit HitOf(const Met& met, const Segment& way) const { return {colliders[met.collider].owner, way.At(met.part), float(met.part), met.cell}; }
};

static std::uint32_t Bit(int layer) {
    assert(layer >= 0 && layer < 32);
    return std::uint32_t(1) << layer;
}

Queries::Queries() : state_(std::make_unique<State>()) {}
Queries::~Queries() = default;

int Queries::Add(void* owner, int layer, Shape shape, float depth) {
    const Cells buckets = BucketsOf(shape);
    return state_->Add({.layer = Bit(layer), .depth = depth, .owner = owner, .buckets = buckets, .shape = std::move(shape)});
}

void Queries::Place(int collider, Shape shape, float depth) {
    Collider& c = state_->colliders[collider];
    c.depth = depth;
    c.shape = std::move(shape);
    const Cells buckets = BucketsOf(c.shape);
    // Entries hold no shape, so a small move within the same buckets ends here.
    if (buckets == c.buckets) return;
    state_->TakeOut(collider);
    c.buckets = buckets;
    state_->PutIn(collider);
}

int Queries::AddTiles(void* owner, int layer, Vec3 position) {
    const int tiles = state_->Add({.layer = Bit(layer), .owner = owner, .walls = std::make_unique<TileWalls>()});
    state_->maps.push_back(tiles);
    PlaceTiles(tiles, position);
    return tiles;
}

void Queries::PlaceTiles(int tiles, Vec3 position) {
    Collider& c = state_->colliders[tiles];
    c.depth = position.z;
    c.walls->position = IsInWorld(position) ? Vec2(position) : Vec2{1 << 30, 1 << 30};      // there no line reaches them
}

void Queries::SetWall(int tiles, Cell cell, bool isWall) { state_->colliders[tiles].walls->Set(cell, isWall); }
std::vector<Cell> Queries::WallsTouching(int tiles, const Shape& area) const { return state_->colliders[tiles].walls->Touching(area); }

void Queries::SetLayer(int collider, int layer) {
    state_->TakeOut(collider);
    state_->colliders[collider].layer = Bit(layer);
    state_->PutIn(collider);
}

// Queries read isOn from the collider itself, so the buckets need no change.
void Queries::Switch(int collider, bool isOn) { state_->colliders[collider].isOn = isOn; }

void Queries::Remove(int collider) {
    state_->TakeOut(collider);
    std::erase(state_->maps, collider);
    // Lets go of shape and walls. Being off, the empty place is passed over until Add fills it
    // again.
    state_->colliders[collider] = {.isOn = false};
    state_->unused.push_back(collider);
}

std::optional<Hit> Queries::First(Vec2 from, Vec2 to, Layers layers) const {
    if (!IsInWorld(from) || !IsInWorld(to)) return {};
    const Segment way(from, to);
    Met first;
    const auto look = [&](const Met& met) {
        // The test for a first find comes before IsBefore, which would otherwise look up collider
        // -1.
        if (met.part <= 1 && (first.collider < 0 || state_->IsBefore(met, first))) first = met;
    };
    // What was found ends the search for all that follows: nothing behind it matters.
    const auto part = [&] { return std::min(first.part, 1.0); };
    // Maps come first because a wall shortens the rest: met at 0.3, it leaves only the buckets
    // along the first 0.3 of the way.
    for (int map : state_->maps)
        if (const Collider& c = state_->colliders[map]; c.IsOn(layers)) {
            Met met{map};
            met.part = c.walls->MetAt(way, part(), met.cell);
            look(met);
        }
    state_->EachNear(way, part(), layers, [&](int number, const Collider& c) {
        // Goes on after a find, because a shape seen later may be met earlier on the way.
        if (const auto met = c.shape.MetAt(way)) look({number, *met});
        return true;
    });
    if (first.collider < 0) return {};
    return state_->HitOf(first, way);
}

std::vector<Hit> Queries::All(Vec2 from, Vec2 to, Layers layers) const {
    if (!IsInWorld(from) || !IsInWorld(to)) return {};
    const Segment way(from, to);
    std::vector<Met> all;
    for (int map : state_->maps)
        if (const Collider& c = state_->colliders[map]; c.IsOn(layers)) {
            Met met{map};
            // A map adds one hit at most, however many of its walls lie on the way.
            met.part = c.walls->MetAt(way, 1, met.cell);
            if (met.part <= 1) all.push_back(met);
        }
    state_->EachNear(way, 1, layers, [&](int number, const Collider& c) {
        if (const auto met = c.shape.MetAt(way)) all.push_back({number, *met});
        return true;
    });
    state_->PutInOrder(all);
    std::vector<Hit> hits;
    for (const Met& met : all) hits.push_back(state_->HitOf(met, way));
    return hits;
}

bool Queries::IsBlocked(Vec2 from, Vec2 to, Layers layers) const {
    if (!IsInWorld(from) || !IsInWorld(to)) return false;
    const Segment way(from, to);
    Cell wall;
    for (int map : state_->maps)
        if (const Collider& c = state_->colliders[map]; c.IsOn(layers) && c.walls->MetAt(way, 1, wall) <= 1) return true;
    bool isBlocked = false;
    // Any find will do here, so the visit ends the search at once by returning false.
    state_->EachNear(way, 1, layers, [&](int, const Collider& c) { return !(isBlocked = c.shape.MetAt(way).has_value()); });
    return isBlocked;
}

bool Queries::IsOpen(const Box& area, Layers layers) const {
    // Beyond the world no area counts as open, though IsBlocked reports no obstacle there.
    if (!IsInWorld(area.low) || !IsInWorld(area.high)) return false;
    for (int map : state_->maps)
        if (const Collider& c = state_->colliders[map]; c.IsOn(layers) && !c.walls->IsOpen(area)) return false;
    constexpr Vec2 rounding{1 / 64.f, 1 / 64.f};
    const Box near{area.low - rounding, area.high + rounding};
    const Cells buckets = InBuckets({area.low, area.high}).cells;
    for (int y = buckets.low; y <= buckets.high; ++y)
        for (int x = buckets.left; x <= buckets.right; ++x) {
            const State::Bucket& bucket = state_->At(x, y);
            if (!(bucket.layers & layers.bits)) continue;
            for (const State::Entry& e : bucket.entries) {
                const Collider& c = state_->colliders[e.collider];
                // Compares bounds, with the area widened by 1/64, and not the shapes themselves:
                // an area in an empty corner of a shape's bounds counts as taken.
                if (c.IsOn(layers) && c.shape.HasArea() && c.shape.Bounds().Touches(near)) return false;
            }
        }
    return true;
}

std::vector<void*> Queries::Touching(const Shape& area, Layers layers) const {
    std::vector<Met> all;
    for (int map : state_->maps)
        if (const Collider& c = state_->colliders[map]; c.IsOn(layers) && !c.walls->Touching(area).empty()) all.push_back({map, 0});
    state_->EachBucket(BucketsOf(area), [&](const State::Bucket& bucket) {
        for (const State::Entry& e : bucket.entries)
            if (const Collider& c = state_->colliders[e.collider]; c.IsOn(layers) && c.shape.Touches(area)) all.push_back({e.collider, 0});
    });
    // The part is 0 for all of them, so depth and age alone decide the order.
    state_->PutInOrder(all);
    std::vector<void*> owners;
    // One entry for each collider: an owner with two of them in the area is listed twice.
    for (const Met& met : all) owners.push_back(state_->colliders[met.collider].owner);
    return owners;
}
