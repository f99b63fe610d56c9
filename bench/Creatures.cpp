/*
 * Plays from the menu into the first cave, strews monsters around the leader and then times single
 * frames of 1/60 s. The run with 0 creatures is the base from which to judge the one with 200.
 */
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PlayerController.h"
#include "lifecycle/Database.h"
#include "platform/Collider.h"
#include "platform/Content.h"
#include "platform/Random.h"
#include "platform/Scenes.h"
#include "tests/Stage.h"
#include "world/SceneController.h"
#include <benchmark/benchmark.h>

// One headless frame of the first scene, with many creatures in view. They wander, idle and work as they like.
static void CreaturesInView(benchmark::State& state) {
    World::Begin();
    Content::Open(contentFolder);
    Random::Seed(1);
    Scenes::Load("menu_start");
    for (int i = 0; i < 2; ++i) World::Frame(1.f / 60);
    Saved().NewGame();
    while (World::SceneName() != "underground_Zezivarod_Caverns_lvl1") World::Frame(1.f / 60);
    for (int i = 0; i < 60; ++i) World::Frame(1.f / 60);

    Tracker::ST->playerController->combatSafety = 1e6f;                     // no battle begins

    const char* kinds[] = {"cave_rat_1-1", "slime_1-1", "cave_bat_1-1", "horn_beetle_1-1"};
    const Vec3 leader = Tracker::ST->player->Position();
    // Counts only creatures that were placed: on an obstructed spot made stays as it is and the
    // dice are rolled again. The four kinds take turns.
    for (int made = 0; made < int(state.range(0));) {
        const Vec3 place = leader + Vec3(float(Random::Whole(-8, 9)), float(Random::Whole(-5, 6)));
        if (!Physics::At(place, Layers::Named({"MinorObstructions"}))) Content::Template(std::string("Prefabs/Monsters/") + kinds[made++ % 4])->Copy(place);
    }
    // Ten seconds of game time (600 / 60) pass off the clock, so the copying and the first frames
    // of the creatures are not measured.
    for (int i = 0; i < 600; ++i) World::Frame(1.f / 60);
    for (auto _ : state) World::Frame(1.f / 60);
    state.counters["in view"] = SceneController::sceneController->nearbyEntities.Count();
    World::Begin();
}
BENCHMARK(CreaturesInView)->Arg(0)->Arg(200)->Unit(benchmark::kMillisecond);
