/*
 * Times the search for paths on a walled field: a flood over all its tiles and a single route of
 * forty. Field builds the small scene that the search asks, and a plain search by cost over an
 * array serves as the yardstick for the flood. Both benchmarks of FindPathing compare the number
 * of tiles in each pass, so a search that ends early is reported as an error.
 */
#include "core/FindPathing.h"
#include "core/Tracker.h"
#include "platform/Collider.h"
#include "platform/World.h"
#include "rules/EntityStats.h"
#include "world/EntityController.h"
#include "world/SceneController.h"
#include <benchmark/benchmark.h>
#include <queue>

namespace {

// An open field of 100 x 100 tiles with a wall around it.
struct Field {
    FindPathing* paths;
    EntityStats* stats;
    EntityController* walker;

    Field() {
        World::Begin();
        Content::Open("content");
        Object::Make("manager")->Add<Tracker>();
        const Handle<SceneController> scene = Sleeping("scene")->Add<SceneController>();
        SceneController::sceneController = scene;
        Tilemap& walls = *Object::Make("walls", Object::Make("grid"))->Add<Tilemap>();
        // Both maps are moved by the same half tile, so that the cells of wall and grass line up.
        walls.object.SetLocalPosition({0.5f, 0.5f});
        walls.object.SetLayer("Obstructions");
        walls.object.Add<TileCollider>();
        Tilemap& grass = *Object::Make("grass", Object::Make("grid"))->Add<Tilemap>();
        grass.object.SetLocalPosition({0.5f, 0.5f});
        const Ref<Tile> wall = New<Tile>(), green = New<Tile>();
        green->name = "grass_atlas_1_12";
        // Goes one tile beyond the field on each side, so the wall is a ring around it: 102 x 102
        // cells, of which the inner 100 x 100 are grass.
        for (int x = -1; x <= 100; ++x)
            for (int y = -1; y <= 100; ++y) {
                const bool isEdge = x < 0 || y < 0 || x == 100 || y == 100;
                (isEdge ? walls : grass).SetTile({x - 1, y - 1}, isEdge ? wall : green);
            }
        scene->avoidanceTilemaps.Add(grass);
        const Handle<Object> someone = Sleeping("walker");
        walker = someone->Add<EntityController>().OrNull();
        stats = someone->Add<EntityStats>().OrNull();
        paths = someone->Add<FindPathing>().OrNull();
        stats->entityController = *walker;
    }
    ~Field() { World::Begin(); }

    // Its components can be asked, but never begin a life of their own.
    static Handle<Object> Sleeping(const char* name) {
        // Switched off before it is handed out, since the callers add the components to what they
        // get back.
        const Handle<Object> thing = Object::Make(name);
        thing->SetActive(false);
        return thing;
    }
};

void FloodOfTenThousandTiles(benchmark::State& state) {
    const Field field;
    // No tile of the field bears this name, so the flood must still find all 10000; the two runs
    // differ only in whether the walker refuses anything.
    if (state.range(0)) field.walker->refusalTiles.Add("water_atlas_1_3");
    for (auto _ : state) {
        if (field.paths->FindAllPaths(*field.stats, {50, 50}).Count() != 10000) state.SkipWithError("not the whole field");
        FreeRetired();
    }
}
BENCHMARK(FloodOfTenThousandTiles)->ArgName("refusesWater")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

// The same flood over a ready grid, where nothing has to be asked: the least that a search by cost takes.
void FloodOfAReadyGrid(benchmark::State& state) {
    constexpr int side = 102;                           // with the wall around
    for (auto _ : state) {
        std::vector<double> costs(side * side, 1e9);
        // The edge costs -1, and no sum of steps is less than that, so the search never enters it.
        // That is why the loop below needs no check of bounds.
        for (int i = 0; i < side; ++i)
            for (const int edge : {i, i * side, (side - 1) * side + i, i * side + side - 1}) costs[std::size_t(edge)] = -1;
        using Entry = std::pair<double, int>;
        std::priority_queue<Entry, std::vector<Entry>, std::greater<>> queue;
        // The assignment within the call sets the cost of the start to 0 before it is queued. The
        // index 51 * 102 + 51 = 5253 is tile {50, 50}, moved by one for the wall.
        queue.emplace(costs[51 * side + 51] = 0, 51 * side + 51);
        for (; !queue.empty();) {
            const auto [cost, tile] = queue.top();
            queue.pop();
            // A tile that becomes cheaper is queued once more and its old entry stays. The old one
            // comes out later, with a higher cost than the one noted, and is dropped here.
            if (cost > costs[std::size_t(tile)]) continue;
            for (const int step : {1, -1, side, -side, side + 1, side - 1, -side + 1, -side - 1}) {
                // Straight steps change the index by 1 or 102 and cost 1; diagonal ones change it
                // by 101 or 103 and cost about the square root of 2.
                const double next = cost + (std::abs(step) == 1 || std::abs(step) == side ? 1 : 1.41421354);
                if (next < costs[std::size_t(tile + step)]) queue.emplace(costs[std::size_t(tile + step)] = next, tile + step);
            }
        }
        benchmark::DoNotOptimize(costs.data());
    }
}
BENCHMARK(FloodOfAReadyGrid)->Unit(benchmark::kMillisecond);

void RouteOfFortyTiles(benchmark::State& state) {
    const Field field;
    const Vec2 goals[] = {{49, 10}, {49, 30}};          // straight on, and half across
    for (auto _ : state) {
        field.paths->FindPath(false, *field.stats, {10, 10}, goals[state.range(0)]);
        // The first goal takes 39 straight steps, the second 20 diagonal and 19 straight ones.
        // Either way that is 39 steps, and 40 tiles with the start.
        if (field.paths->closedList.Count() != 40) state.SkipWithError("not forty tiles");
        FreeRetired();
    }
}
BENCHMARK(RouteOfFortyTiles)->ArgName("across")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

} // namespace
