/*
 * Sets the component system against bare C++. AreaFrame and BareLoop both go through 6000 updates
 * and 300 coroutines in each pass; CopyTemplate and MakeByHand compare copying a ready tree of
 * objects with building it anew. Those that use the world call World::Begin before and after, so
 * each has its own.
 */
#include "platform/World.h"
#include <benchmark/benchmark.h>
#include <memory>

// One headless frame of a large area against the same number of plain virtual calls and coroutine resumptions.
namespace {

constexpr int objects = 2000, routines = 300;

struct Thing : Component {
    DESCRIBED(Thing)
    FIELD(int, ticks, 0);
    FIELD(float, height, 1);
    FIELD(std::string, note);
    FIELD(Handle<Object>, friendly);
    void Update() override { ++ticks; }
};
struct Poller : Component {
    DESCRIBED(Poller)
    FIELD(int, polls, 0);
    // The wait is shorter than a frame of 1/60 s, so it has run out by the next one and each
    // poller has work in every frame.
    Routine Poll() { for (;;) { co_await Seconds(0.001f); ++polls; } }
    void Start() override { Run(Poll()); }
};
DESCRIBE(Thing);
DESCRIBE(Poller);

void AreaFrame(benchmark::State& state) {
    World::Begin();
    for (int i = 0; i < objects; ++i) {
        Handle<Object> object = Object::Make("thing");
        for (int k = 0; k < 3; ++k) object->Add<Thing>();
        if (i < routines) object->Add<Poller>();
    }
    // Lets the first frame, with the start of the routines, pass off the clock.
    World::Frame(1.f / 60);
    for (auto _ : state) World::Frame(1.f / 60);
    World::Begin();
}
BENCHMARK(AreaFrame);

struct Plain { virtual void Update() = 0; virtual ~Plain() = default; };
// The 200 bytes are never read. They make the objects larger than a cache line, so each update
// touches memory of its own.
struct PlainThing : Plain { int ticks = 0; char rest[200]; void Update() override { ++ticks; } };
struct Task {
    struct promise_type {
        Task get_return_object() { return {std::coroutine_handle<promise_type>::from_promise(*this)}; }
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() {}
    };
    // A Task does not destroy its coroutine, and a copy of it shares the same one. Whoever holds
    // the tasks must destroy each body once, as BareLoop does after its last pass.
    std::coroutine_handle<> body;
};
// Begins suspended, and the first resumption only reaches the co_await; from the second on, each
// adds 1. The counter is held by reference and must outlive the coroutine.
Task Polls(int& n) { for (;;) { co_await std::suspend_always(); ++n; } }

void BareLoop(benchmark::State& state) {
    std::vector<std::unique_ptr<Plain>> things;
    for (int i = 0; i < objects * 3; ++i) things.push_back(std::make_unique<PlainThing>());
    int polls = 0;
    std::vector<Task> tasks;
    for (int i = 0; i < routines; ++i) tasks.push_back(Polls(polls));
    for (auto _ : state) {
        for (auto& t : things) t->Update();
        for (auto& t : tasks) t.body.resume();
        benchmark::ClobberMemory();
    }
    for (auto& t : tasks) t.body.destroy();
}
BENCHMARK(BareLoop);

// A template of 50 objects, copied and made by hand.
Handle<Object> Village() {
    Handle<Object> top = Object::Make("village");
    for (int i = 0; i < 49; ++i) {
        Handle<Object> house = Object::Make("house", top);
        for (int k = 0; k < 3; ++k) {
            Handle<Thing> thing = house->Add<Thing>();
            // Each thing points back to the top, so a copy has references within the tree to deal
            // with, not just values.
            thing->friendly = top;
            thing->note = "a note of some length, as notes are";
        }
    }
    return top;
}

void CopyTemplate(benchmark::State& state) {
    World::Begin();
    Handle<Object> source;
    World::Apart([&] { source = Village(); });
    for (auto _ : state) {
        source->Copy()->DestroyNow();
        // Both loops contain this empty frame, so it weighs equally on either side of the
        // comparison.
        World::Frame(0);
    }
    World::Begin();
}
BENCHMARK(CopyTemplate);

void MakeByHand(benchmark::State& state) {
    World::Begin();
    for (auto _ : state) {
        Village()->DestroyNow();
        World::Frame(0);
    }
    World::Begin();
}
BENCHMARK(MakeByHand);

} // namespace
