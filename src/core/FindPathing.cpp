#include "core/FindPathing.h"
#include "combat/CombatCycler.h"
#include "combat/WardController.h"
#include "combat/WardMasterController.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "platform/Collider.h"
#include "platform/Log.h"
#include "rules/EntityStats.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

DESCRIBE(FindPathing);

namespace {

struct Direction { int x, y; double length; };
constexpr double acrossCorner = 1.41421354f;            // as 32-bit floats have it
constexpr Direction directions[] = {
    {0, 1, 1}, {1, 0, 1}, {0, -1, 1}, {-1, 0, 1}, {1, 1, acrossCorner}, {1, -1, acrossCorner}, {-1, -1, acrossCorner}, {-1, 1, acrossCorner},
};

constexpr int extraCost = 5;
constexpr int probedTiles = 50;
constexpr int mostTiles = 20000;                        // more than any place has; behind its walls there may be ground without end
constexpr int patienceForOneWay = 1000, patienceForAllWays = 2000;      // in milliseconds

Vec2 CentreOf(Cell tile) { return {float(tile.x), float(tile.y)}; }
Cell TileOf(Vec2 place) { return {int(HalfEven(place.x)), int(HalfEven(place.y))}; }
bool IsSameTile(Cell a, Cell b) { return a.x == b.x && a.y == b.y; }
bool AreTogether(Cell a, Cell b) { return std::abs(a.x - b.x) <= 1 && std::abs(a.y - b.y) <= 1; }

const EntityController* ControllerOf(const Handle<EntityStats>& entityStats) { return entityStats ? entityStats->entityController.OrNull() : nullptr; }

// The reached tiles that the search has yet to leave. The cheapest goes first, and of equally cheap ones the one in the lowest
// seat; a newcomer takes the seat that was given up last. That decides between equal ways.
//
// They wait in boxes of nearly equal costs. No step is cheaper than a box is wide, so nobody joins the box that is being
// emptied, and it is put in order only once.
class Frontier {
public:
    void Put(int step, double cost) {                   // also when the cost of one that waits has changed
        if (step >= int(seatOf_.size())) seatOf_.resize(std::size_t(step) * 2 + 8, -1);
        int& seat = seatOf_[std::size_t(step)];
        if (seat < 0) seat = TakeSeat();
        seats_[std::size_t(seat)] = {step, cost};
        boxes_[std::size_t(cost * boxesForOne) % boxes_.size()].push_back({cost, seat});
        ++waiting_;
    }
    int First() {                                       // -1: nobody waits
        while (waiting_ > 0) {
            std::vector<Entry>& box = boxes_[box_ % boxes_.size()];
            if (next_ == box.size()) {
                box.clear();
                std::vector<Entry>& following = boxes_[++box_ % boxes_.size()];
                std::sort(following.begin(), following.end());
                next_ = 0;
                continue;
            }
            const Entry first = box[next_++];
            --waiting_;
            const Seat& seat = seats_[std::size_t(first.seat)];
            if (seat.step >= 0 && seat.cost == first.cost) return seat.step;        // else it tells of who sat there before
        }
        return -1;
    }
    void Remove(int step) {
        if (step >= int(seatOf_.size()) || seatOf_[std::size_t(step)] < 0) return;
        const int seat = std::exchange(seatOf_[std::size_t(step)], -1);
        seats_[std::size_t(seat)].step = -1;
        free_.push_back(seat);
    }

private:
    struct Seat { int step; double cost; };
    struct Entry {
        double cost;
        int seat;
        bool operator<(const Entry& other) const { return cost != other.cost ? cost < other.cost : seat < other.seat; }
    };
    int TakeSeat() {
        if (free_.empty()) {
            seats_.emplace_back();
            return int(seats_.size()) - 1;
        }
        const int seat = free_.back();
        free_.pop_back();
        return seat;
    }
    std::vector<Seat> seats_;
    std::vector<int> free_, seatOf_;

    // The boxes are used round and round: enough of them for the dearest step.
    static constexpr int boxesForOne = 16;
    std::array<std::vector<Entry>, 128> boxes_;
    static_assert(128 / boxesForOne > acrossCorner + extraCost + 1);
    std::size_t box_ = 0, next_ = 0, waiting_ = 0;      // the box that is being emptied, and its next entry
};

} // namespace

// ---- What a search reached

FindPathing::Reached::Reached(Cell start) : slots_(256, -1) { Add(start); }

// Squares of 8 x 8 tiles are scattered; within one, neighbours stay together, as they are looked up together.
std::size_t FindPathing::Reached::SlotOf(Cell tile) const {
    const std::uint64_t scattered = (std::uint64_t(std::uint32_t(tile.x >> 3)) << 32 | std::uint32_t(tile.y >> 3)) * 0x9E3779B97F4A7C15u;
    const std::size_t last = slots_.size() - 1;
    std::size_t slot = ((scattered >> 32 << 6) | std::size_t(tile.y & 7) << 3 | std::size_t(tile.x & 7)) & last;
    constexpr std::size_t stride = 65;                  // odd, so that it comes by every slot
    while (slots_[slot] >= 0 && !IsSameTile(steps_[std::size_t(slots_[slot])].tile, tile)) slot = (slot + stride) & last;
    return slot;
}

int FindPathing::Reached::Find(Cell tile) const { return slots_[SlotOf(tile)]; }

int FindPathing::Reached::Add(Cell tile) {
    const int added = int(steps_.size());
    steps_.push_back({{tile.x, tile.y}, -1, 0, false, 0});
    if (steps_.size() * 2 > slots_.size()) {
        slots_.assign(slots_.size() * 4, -1);
        for (int i = 0; i < added; ++i) slots_[SlotOf(steps_[std::size_t(i)].tile)] = i;
    }
    slots_[SlotOf(tile)] = added;
    return added;
}

std::vector<Cell> FindPathing::Reached::WayTo(int step) const {
    std::vector<Cell> way;
    for (; step >= 0; step = steps_[std::size_t(step)].from) way.push_back(steps_[std::size_t(step)].tile);
    std::reverse(way.begin(), way.end());
    return way;
}

FindPathing::PathInfo FindPathing::Reached::To(Cell tile) const {
    PathInfo info;
    const int step = Find(tile);
    if (step < 0) return info;
    for (const Cell& passed : WayTo(step)) info.path.Add(passed);
    info.cost = steps_[std::size_t(step)].cost;
    return info;
}

// ---- Searching

void FindPathing::ReEnable() { sceneController = SceneController::sceneController; }

void FindPathing::FindPath(bool, Handle<EntityStats> entityStats, Vec3 characterPos, Vec2 mouseClickPos, List<std::string> avoidanceTiles,
                           List<Handle<Tilemap>> avoidanceTilemaps, bool nearMode, int, bool combatWeights, bool overrideExtraCost) {
    const EntityController* walker = ControllerOf(entityStats);
    const Cell start = TileOf(characterPos), end = TileOf(mouseClickPos);
    myAvoidanceTiles = avoidanceTiles;
    closedList.Clear();
    GatherAllowedTiles(walker, avoidanceTilemaps);
    const Journey journey{walker, GetEntityMask(entityStats.OrNull()), combatWeights, overrideExtraCost};

    // A look around the target first: it may lie in a small closed place, where the walker would search the whole scene in vain.
    std::optional<std::vector<Cell>> way;
    if (!nearMode && !sceneController->inCombat && !(walker && walker->isTownsfolk)) {
        way = InternalFindPath(end, start, journey, false, probedTiles);
        if (way) std::reverse(way->begin(), way->end());
    }
    if (!way) way = InternalFindPath(start, end, journey, nearMode, -1);
    for (const Cell& tile : *way) closedList.Add(CentreOf(tile));
}

// The tiles from start to end; empty if there is no way or time ran out; none once `tileLimit` tiles were left in vain.
std::optional<std::vector<Cell>> FindPathing::InternalFindPath(Cell start, Cell end, const Journey& journey, bool nearMode, int tileLimit) const {
    const std::int64_t begun = Time::Milliseconds();
    Reached reached(start);
    std::optional<std::vector<Cell>> way{std::in_place};
    int tilesLeft = 0;
    Spread(reached, journey, [&](int step) {
        const Cell tile = reached.steps_[std::size_t(step)].tile;
        if (IsSameTile(tile, end) || (nearMode && AreTogether(tile, end))) {
            way = reached.WayTo(step);
            return false;
        }
        if (tilesLeft++ == tileLimit) {
            way.reset();
            return false;
        }
        return tilesLeft <= mostTiles && Time::Milliseconds() - begun <= patienceForOneWay;
    });
    return way;
}

FindPathing::Reached FindPathing::FindAllPaths(Handle<EntityStats> entityStats, Cell startTile, List<Handle<Tilemap>> avoidanceTilemaps, bool combatWeights,
                                               bool overrideExtraCost, List<Cell> stopAfter) {
    const EntityController* walker = ControllerOf(entityStats);
    GatherAllowedTiles(walker, avoidanceTilemaps);
    const std::int64_t begun = Time::Milliseconds();
    Reached reached(startTile);
    Spread(reached, {walker, GetEntityMask(entityStats.OrNull()), combatWeights, overrideExtraCost}, [&](int step) {
        const Cell tile = reached.steps_[std::size_t(step)].tile;
        if (stopAfter && !stopAfter.IsEmpty()) {
            stopAfter.RemoveIf([&](const Cell& wanted) { return IsSameTile(wanted, tile); });
            if (stopAfter.IsEmpty()) return false;
        }
        if (reached.Count() > mostTiles) return false;
        if (Time::Milliseconds() - begun <= patienceForAllWays) return true;
        Log::Line("Pathfinding Timed Out - Still Searching After 2 Seconds: ", object.name, " (Returning Found Paths)");
        return false;
    });
    return reached;
}

// Leaves one reached tile after the other, the cheapest first, as long as `goesOn` says so of each.
template <class GoesOn> void FindPathing::Spread(Reached& reached, const Journey& journey, GoesOn&& goesOn) const {
    std::vector<Reached::Step>& steps = reached.steps_;
    Frontier frontier;
    for (int here = 0; here >= 0 && goesOn(here); here = frontier.First()) {
        const Reached::Step from = steps[std::size_t(here)];
        // Mostly nothing stands anywhere around: one look at the place saves many along its lines.
        const bool isOpen = Physics::IsOpen(Box::Around(CentreOf(from.tile), {2, 2}), journey.mask);
        for (const Direction& direction : directions) {
            const Cell tile{from.tile.x + direction.x, from.tile.y + direction.y};
            int next = reached.Find(tile);
            // Whether the way from here is better is told by its length alone, not by what it will cost in the end.
            if (next >= 0 && (steps[std::size_t(next)].isLeft || from.cost + direction.length > steps[std::size_t(next)].cost)) continue;
            if (!isOpen && Physics::IsBlocked(CentreOf(from.tile), CentreOf(tile), journey.mask)) continue;
            if (next < 0 && !IsThisTilePermitted(tile, journey.walker)) continue;
            double cost = from.cost + (journey.combatWeights ? 1 : direction.length);
            if (journey.combatWeights && direction.length > 1) cost += 0.01;        // by itself: the last digits decide between equal ways
            if (next < 0) {
                next = reached.Add(tile);
                if (!journey.overrideExtraCost) steps[std::size_t(next)].extraCost = GatherExtraTileCost(tile, journey.walker);
            }
            cost += steps[std::size_t(next)].extraCost;
            steps[std::size_t(next)].from = here;
            steps[std::size_t(next)].cost = cost;
            frontier.Put(next, cost);
        }
        steps[std::size_t(here)].isLeft = true;
        frontier.Remove(here);
    }
}

List<Cell> FindPathing::GetFreeSurroundingTiles(Cell startingTile, Handle<EntityStats> entityStats, Layers myMask) const {
    List<Cell> open(newList);
    for (const Direction& direction : directions) {
        const Cell tile{startingTile.x + direction.x, startingTile.y + direction.y};
        if (CanStep(startingTile, tile, ControllerOf(entityStats), myMask)) open.Add(tile);
    }
    return open;
}

// ---- Where the walker may go, and what it costs

// Walls, roofs and gates stop everyone, low things those who walk. In a battle each side has barriers of its own; elsewhere
// monsters also stay off what is closed to them. The leader is always stopped as in a battle.
Layers FindPathing::GetEntityMask(const EntityStats* entityStats) const {
    Layers mask = Layers::Named({"Obstructions", "Ceiling", "Gates"});
    if (!entityStats || !entityStats->isFlying) mask = mask | Layers::Named({"MinorObstructions"});
    if (!sceneController->inCombat && object.name != "Player")
        return entityStats && entityStats->isMonster ? mask | Layers::Named({"TransparentFX", "MonsterBlocker"}) : mask;
    const CombatCycler* battle = Shown().combatCycler.OrNull();
    const bool isWithHeroes = entityStats && battle && battle->heroesList.Contains(entityStats->object);
    return mask | Layers::Named({isWithHeroes ? "HeroBlocker" : "MonsterBlocker"});
}

bool FindPathing::CanStep(Cell from, Cell to, const EntityController* walker, Layers mask) const {
    return !Physics::IsBlocked(CentreOf(from), CentreOf(to), mask) && IsThisTilePermitted(to, walker);
}

void FindPathing::GatherAllowedTiles(const EntityController* walker, const List<Handle<Tilemap>>& avoidanceTilemaps) {
    if (!sceneController) ReEnable();                   // whoever outlives a scene may not have been told of the next
    const auto groundFor = [&](const List<std::string>& tiles) { return GroundOf(tiles.IsEmpty() ? nullptr : sceneController->avoidanceTilemaps); };
    avoided_ = GroundOf(avoidanceTilemaps);
    adhered_ = walker ? groundFor(walker->adherenceTiles) : std::vector<Ground>();
    refused_ = walker ? groundFor(walker->refusalTiles) : std::vector<Ground>();
}

// Where a map lies now: the water of a dry battle is kept out of sight.
std::vector<FindPathing::Ground> FindPathing::GroundOf(const List<Handle<Tilemap>>& maps) {
    std::vector<Ground> all;
    if (!maps) return all;
    for (const Handle<Tilemap>& map : maps) {
        if (!map) continue;
        const Vec3 place = map->object.Position();
        all.push_back({map, {int(Down(place.x)), int(Down(place.y)), int(Down(place.z))}});
    }
    return all;
}

bool FindPathing::Ground::HasOneOf(const List<std::string>& names, Cell tile) const {
    const Ref<Tile> found = map ? map->TileAt({tile.x - 1 - offset.x, tile.y - 1 - offset.y, -offset.z}) : nullptr;
    return found && names && names.Contains(found->name);
}

bool FindPathing::IsThisTilePermitted(Cell tile, const EntityController* walker) const {
    const auto isOn = [&](const std::vector<Ground>& ground, const List<std::string>& names) {
        return std::any_of(ground.begin(), ground.end(), [&](const Ground& g) { return g.HasOneOf(names, tile); });
    };
    if (!adhered_.empty()) return walker && isOn(adhered_, walker->adherenceTiles);
    return refused_.empty() || !walker || !isOn(refused_, walker->refusalTiles);
}

int FindPathing::GatherExtraTileCost(Cell tile, const EntityController* walker) const {
    if (const WardMasterController* wards = Tracker::ST->wardMasterController.OrNull())
        for (int i = 0; i < wards->allWards.Count(); ++i) {
            const Tilemap& ward = *wards->allWards[i];
            if (!ward.HasTile(ward.CellAt(CentreOf(tile)))) continue;
            const std::string type = NameOf(wards->wardControllers[i]->m_WardType);
            if (type == "Poison" || type == "Fire" || (walker && walker->avoidanceTypes.Contains(type))) return extraCost;
        }
    const bool isAvoided = std::any_of(avoided_.begin(), avoided_.end(), [&](const Ground& g) { return g.HasOneOf(myAvoidanceTiles, tile); });
    return isAvoided ? extraCost : 0;
}
