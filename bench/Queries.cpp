/*
 * Times questions about what lies between two points: a flood of short steps, single long lines
 * with or without changes to the colliders in between, and a thousand lines asked directly or
 * through the scene. Area fills a Queries with walls and colliders and also deals out the random
 * places. Its stream has a fixed seed, so each benchmark that builds one starts with the same
 * area.
 */
#include "platform/Collider.h"
#include "platform/World.h"
#include <benchmark/benchmark.h>
#include <random>

// A large area: five maps of 300 x 300 tiles with the walls of many rooms, 5,000 colliders, 300 of them buffers around
// combatants.
namespace {
constexpr int size = 300;
// These are bits 0 to 3 and bit 11. The fifth map, on layer 4, and the colliders on layers 5 to 10
// are not asked for, so a query has to pass over them.
constexpr Layers walker{0b1000'0000'1111};          // four of the maps, and the buffers
constexpr int bufferLayer = 11;

struct Area {
    Queries queries;
    std::vector<int> buffers;
    std::mt19937 stream{1};
    // Gives 0 to n - 1; n must not be 0.
    int Below(int n) { return int(stream() % unsigned(n)); }
    Vec2 AnyTile() { return {float(Below(size)), float(Below(size))}; }

    Area() {
        for (int layer = 0; layer < 5; ++layer) {
            const int map = queries.AddTiles(this, layer, {-0.5f, -0.5f});
            for (int wall = 0; wall < 600; ++wall) {
                // A wall is 2 to 10 tiles long and may begin at any tile, so walls can cross each
                // other and reach beyond the last row or column.
                const int x = Below(size), y = Below(size), length = 2 + Below(9), isUpright = Below(2);
                for (int i = 0; i < length; ++i) queries.SetWall(map, {x + (isUpright ? 0 : i), y + (isUpright ? i : 0)}, true);
            }
        }
        for (int i = 0; i < 4700; ++i) {
            const Vec2 at = AnyTile();
            // The remainder by 6 spreads the colliders over layers 5 to 10, and the remainder by
            // 10 picks the shape: of ten in a row, one is a circle, one a triangle and eight are
            // boxes.
            const int layer = 5 + i % 6;
            if (i % 10 == 0) queries.Add(this, layer, Shape::Circle(at, 0.4f), 0);
            else if (i % 10 == 1) queries.Add(this, layer, Shape::Polygon({at, at + Vec2{1, 0}, at + Vec2{0.5f, 1}}), 0);
            else queries.Add(this, layer, Box::Around(at, {0.8f, 0.8f}), 0);
        }
        for (int i = 0; i < 300; ++i) buffers.push_back(queries.Add(this, bufferLayer, Box::Around(AnyTile(), {0.8f, 0.8f}), 0));
    }
};

// What a search for a path asks when it floods 10,000 tiles, there and back: 160,000 steps.
void Flood(benchmark::State& state) {
    const Area area;
    for (auto _ : state) {
        int open = 0;
        for (int y = 100; y < 200; ++y)
            for (int x = 100; x < 200; ++x)
                for (int step = 0; step < 9; ++step) {
                    // The nine steps go through the square around the tile, from {-1, -1} at 0 to
                    // {1, 1} at 8. Step 4 is the tile itself and is left out below.
                    const Vec2 here{float(x), float(y)}, there{float(x + step % 3 - 1), float(y + step / 3 - 1)};
                    if (step != 4) open += !area.queries.IsBlocked(here, there, walker) + !area.queries.IsBlocked(there, here, walker);
                }
        benchmark::DoNotOptimize(open);
    }
}
BENCHMARK(Flood)->Unit(benchmark::kMillisecond);

template <class Ask> void Casts(benchmark::State& state, Ask ask) {
    // Not const, since some of the asks switch or move buffers and take new places from the
    // stream.
    Area area;
    std::vector<std::pair<Vec2, Vec2>> lines(10000);
    for (auto& [from, to] : lines) {
        from = area.AnyTile();
        // Each line reaches up to 10 tiles either way on both axes; both offsets can be 0, and
        // then it is a mere point.
        to = from + Vec2{float(area.Below(21) - 10), float(area.Below(21) - 10)};
    }
    std::size_t next = 0;
    for (auto _ : state) {
        // Goes round the prepared lines, so choosing them costs next to nothing on the clock and
        // any number of passes is possible.
        const auto& [from, to] = lines[next++ % lines.size()];
        ask(area, from, to);
    }
}
BENCHMARK_CAPTURE(Casts, IsBlocked, [](Area& a, Vec2 from, Vec2 to) { benchmark::DoNotOptimize(a.queries.IsBlocked(from, to, walker)); });
BENCHMARK_CAPTURE(Casts, First, [](Area& a, Vec2 from, Vec2 to) { benchmark::DoNotOptimize(a.queries.First(from, to, walker)); });
BENCHMARK_CAPTURE(Casts, All, [](Area& a, Vec2 from, Vec2 to) { benchmark::DoNotOptimize(a.queries.All(from, to, walker)); });
BENCHMARK_CAPTURE(Casts, FirstBetweenTwentySwitches, [](Area& a, Vec2 from, Vec2 to) {
    // One pass pays for 40 switches and one cast. The twenty end switched off, so each later pass
    // begins as the one before it did.
    for (int i = 0; i < 20; ++i) a.queries.Switch(a.buffers[i], true);
    benchmark::DoNotOptimize(a.queries.First(from, to, walker));
    for (int i = 0; i < 20; ++i) a.queries.Switch(a.buffers[i], false);
});
BENCHMARK_CAPTURE(Casts, FirstAfterMovingAll300Buffers, [](Area& a, Vec2 from, Vec2 to) {
    // The 600 random numbers for the new places are on the clock as well.
    for (int buffer : a.buffers) a.queries.Place(buffer, Box::Around(a.AnyTile(), {0.8f, 0.8f}), 0);
    benchmark::DoNotOptimize(a.queries.First(from, to, walker));
});

// The game asks through its scene: a thousand lines past the same walls, either way.
void ThousandCasts(benchmark::State& state, bool throughScene) {
    World::Begin();
    Area area;                                      // for its lines only
    Queries direct;
    for (int i = 0; i < 5000; ++i) {
        // Taken before the ways part, so both use up the stream alike and get the same boxes and,
        // further down, the same lines.
        const Vec2 at = area.AnyTile();
        if (!throughScene) { direct.Add(nullptr, 0, Box::Around(at, {0.8f, 0.8f}), 0); continue; }
        const Handle<Object> wall = Object::Make("wall");
        wall->SetPosition(at);
        wall->Add<BoxCollider>()->SetSize({0.8f, 0.8f});
    }
    std::vector<std::pair<Vec2, Vec2>> lines(1000);
    for (auto& [from, to] : lines) {
        from = area.AnyTile();
        to = from + Vec2{float(area.Below(21) - 10), float(area.Below(21) - 10)};
    }
    for (auto _ : state)
        for (const auto& [from, to] : lines) {
            if (throughScene) benchmark::DoNotOptimize(Physics::Line(from, to, Layers::all));
            else benchmark::DoNotOptimize(direct.First(from, to, Layers::all));
        }
    World::Begin();
}
// One pass is a thousand lines, so the microseconds shown can be read as nanoseconds for each
// line.
BENCHMARK_CAPTURE(ThousandCasts, Direct, false)->Unit(benchmark::kMicrosecond);
BENCHMARK_CAPTURE(ThousandCasts, ThroughTheScene, true)->Unit(benchmark::kMicrosecond);
}
