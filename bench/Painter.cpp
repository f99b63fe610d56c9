/*
 * Times the painter on a scene made by code: plain, wide and lit views, a crowded interface, the
 * growth of memory over many frames, and the ways of a picture through PNG and atlas. A Studio
 * holds window, painter and scene together. Measure runs the loop for the views and the interface,
 * and calls back before each draw to change the scene. Its counters tell the effort of the last
 * frame, not a sum over all.
 */
#include "PainterScene.h"
#include <benchmark/benchmark.h>
#include <fstream>
#include <functional>

// The painter's frames, at the size in which the art is made and on a full display. Without a graphics card the processor
// does its work: compare the lines with each other, not with a budget.
namespace {

using benchmark::State;

// The order of the members matters: the painter is built on the window, and the scene puts its
// pictures into the painter's atlas. They are built from top to bottom and destroyed in reverse.
struct Studio {
    Window window;
    Painter painter;
    PainterScene scene;
    Studio(int width, int height, int creatures) : window(Window::Unseen(width, height)), painter(window), scene(painter.Pictures(), creatures) {}
};

void Measure(State& state, Studio& studio, const std::function<void()>& change) {
    for (auto _ : state) {
        // Runs on the clock, so changes should stay small beside the drawing.
        change();
        studio.painter.Draw(studio.scene.frame);
        benchmark::DoNotOptimize(studio.painter.Capture());         // waits until the picture is there
    }
    const Painter::Effort effort = studio.painter.LastEffort();
    state.counters["draws"] = effort.drawCalls;
    state.counters["canvases"] = effort.canvases;
    state.counters["quads"] = effort.quads;
}

void OneView(State& state) {
    Studio studio(int(state.range(0)), int(state.range(1)), 2000);
    studio.scene.LookPlainly();
    Measure(state, studio, [&] { studio.scene.TurnCreatures(); });
}

void ViewOfWholeMap(State& state) {
    Studio studio(int(state.range(0)), int(state.range(1)), 2000);
    // Half a height of 150 around the centre {150, 150} takes in all 300 rows of the map.
    studio.scene.LookPlainly(150);
    Measure(state, studio, [&] { studio.scene.TurnCreatures(); });
}

void LitView(State& state, bool isMoving, bool areCreaturesTurning) {
    Studio studio(int(state.range(0)), int(state.range(1)), 2000);
    studio.scene.LookAsTheGameDoes();
    float step = .01f;
    Measure(state, studio, [&] {
        if (isMoving) studio.scene.frame.views[0].centre.x += step;
        if (areCreaturesTurning) studio.scene.TurnCreatures();
        // The camera goes to and fro by 0.01 instead of drifting off, however many passes there
        // are. With both flags off, each frame is the same as the last.
        step = -step;
    });
}

void Interface(State& state) {
    Studio studio(int(state.range(0)), int(state.range(1)), 0);
    const Atlas::Region letter = studio.painter.Pictures().Add(Picture(10, 14, {}));
    std::vector<Painter::Quad>& quads = studio.scene.frame.interface;
    for (int i = 0; i < 3000; ++i) {
        // Sixty letters to a row and fifty rows. They are 10 x 14 in size but only 9 and 6 apart,
        // so they overlap. The last begins at {561, 324} and ends at {571, 338}, which still fits
        // into 640 x 360.
        const Vec2 place{float(30 + i % 60 * 9), float(30 + i / 60 * 6)};
        quads.push_back({.corners = Painter::CornersOf({place, place + Vec2{10, 14}}), .picture = letter});
    }
    // Trades the first letter for the last, so the list differs from frame to frame while its
    // length stays.
    Measure(state, studio, [&] { std::swap(quads.front(), quads.back()); });
}

// Goes by the wall clock, since work done by the graphics card or by threads of the driver does
// not show in the processor time of this thread.
void Sizes(benchmark::internal::Benchmark* b) { b->Args({640, 360})->Args({1920, 1080})->Unit(benchmark::kMillisecond)->UseRealTime(); }
BENCHMARK(OneView)->Apply(Sizes);
BENCHMARK(ViewOfWholeMap)->Apply(Sizes);
BENCHMARK_CAPTURE(LitView, Moving, true, false)->Apply(Sizes);
BENCHMARK_CAPTURE(LitView, CreaturesTurning, false, true)->Apply(Sizes);
BENCHMARK_CAPTURE(LitView, AtRest, false, false)->Apply(Sizes);
BENCHMARK(Interface)->Apply(Sizes);

void MemoryOver10000Frames(State& state) {
    const auto megabytes = [] {
        // The file counts in pages; the second number is those present in memory.
        long all = 0, present = 0;
        std::ifstream("/proc/self/statm") >> all >> present;
        return double(present) * 4096 / 1e6;
    };
    Studio studio(64, 36, 50);
    studio.scene.LookAsTheGameDoes();
    double before = 0;
    for (auto _ : state)
        for (int i = -500; i <= 10000; ++i) {
            // The remainder keeps the sign of i: the view slides from 0.99 left of the centre up
            // to it before frame 0, and afterwards from the centre to 0.99 right of it, again and
            // again.
            studio.scene.frame.views[0].centre.x = PainterScene::centre.x + float(i % 100) * .01f;
            studio.painter.Draw(studio.scene.frame);
            if (i % 50 == 0) benchmark::DoNotOptimize(studio.painter.Capture());            // or what the driver has yet to draw would count
            // The 500 frames before this one fill caches and buffers and are not counted. Frame 0
            // and frame 10000 both end with a capture, so the two readings are taken in the same
            // state.
            if (i == 0) before = megabytes();
        }
    state.counters["MB more"] = megabytes() - before;
}
BENCHMARK(MemoryOver10000Frames)->Iterations(1)->Unit(benchmark::kSecond);

// One frame is drawn, captured and turned into PNG off the clock; work then gets the same three
// things in each pass.
void WithPicture(State& state, const std::function<void(Studio&, const Picture&, const std::vector<std::uint8_t>& png)>& work) {
    Studio studio(640, 360, 100);
    studio.scene.LookPlainly();
    studio.painter.Draw(studio.scene.frame);
    const Picture picture = studio.painter.Capture();
    const std::vector<std::uint8_t> png = picture.ToPng();
    for (auto _ : state) work(studio, picture, png);
}
BENCHMARK_CAPTURE(WithPicture, Capture, [](Studio& s, auto&, auto&) { benchmark::DoNotOptimize(s.painter.Capture()); })->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(WithPicture, ToPng, [](auto&, const Picture& p, auto&) { benchmark::DoNotOptimize(p.ToPng()); })->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(WithPicture, FromPng, [](auto&, auto&, auto& png) { benchmark::DoNotOptimize(Picture::FromPng(png)); })->Unit(benchmark::kMillisecond);
// What is added is removed at once, so the passes do not fill the atlas.
void PassThroughAtlas(Studio& s, const Picture& p) { s.painter.Pictures().Remove(s.painter.Pictures().Add(p)); }
BENCHMARK_CAPTURE(WithPicture, ThroughAtlas, [](Studio& s, auto& p, auto&) { PassThroughAtlas(s, p); })->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(WithPicture, CreatureThroughAtlas, [](Studio& s, auto& p, auto&) { PassThroughAtlas(s, p.Part(0, 0, 32, 48)); })->Unit(benchmark::kMillisecond);

} // namespace
