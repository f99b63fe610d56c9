#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/LoadNewArea.h"
#include "exploration/PlayerController.h"
#include "lifecycle/Database.h"
#include "platform/Camera.h"
#include "platform/Content.h"
#include "platform/Display.h"
#include "platform/Files.h"
#include "platform/InputEvents.h"
#include "platform/Preferences.h"
#include "platform/Scenes.h"
#include "world/EntityController.h"
#include "world/SceneController.h"
#include <benchmark/benchmark.h>
#include <ctime>
#include <dlfcn.h>
#include <fstream>
#include <unistd.h>

// The moments in which players could have to wait: the real game, drawn and with sound, told by the longest frame of each.
// A frame has 16 ms. Only the first of a new place may take longer: players see the loading screen then. Only the time of the
// game's own thread counts, so the machine may be busy with other things.
extern const std::string contentFolder;

// Where there is no graphics card, the processor draws, and takes most of a frame for it. That is not the game's own time: so
// everything goes to the driver as always, and only the drawing itself is left out.
static bool isDrawingLeftOut = false;
extern "C" void glDrawElements(unsigned mode, int count, unsigned type, const void* indices) {
    static const auto draw = reinterpret_cast<void (*)(unsigned, int, unsigned, const void*)>(dlsym(RTLD_NEXT, "glDrawElements"));
    if (!isDrawingLeftOut) draw(mode, count, type, indices);
}

namespace {

double Milliseconds() {
    timespec now{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &now);
    return double(now.tv_sec) * 1e3 + double(now.tv_nsec) / 1e6;
}

double Megabytes() {
    long all = 0, present = 0;
    std::ifstream("/proc/self/statm") >> all >> present;
    return double(present) * double(sysconf(_SC_PAGESIZE)) / 1e6;
}

struct Journey {
    Journey() {
        setenv("SDL_VIDEODRIVER", "offscreen", 0);
        setenv("SDL_AUDIODRIVER", "dummy", 0);
        Files::UseDataFolder(std::filesystem::temp_directory_path() / ("tessarine-bench-" + std::to_string(getpid())));
        World::Begin();
        Content::Open(contentFolder);
        Display::Open("Moments", 1280, 720);
        isDrawingLeftOut = true;
        Scenes::Load("menu_start");
    }
    ~Journey() {
        isDrawingLeftOut = false;
        World::Begin();
        Display::Close();
        std::filesystem::remove_all(Files::DataFolder());
    }

    // The longest of so many frames.
    static double Longest(int frames) {
        double longest = 0;
        while (frames-- > 0) {
            const double before = Milliseconds();
            World::Frame(1.f / 60);
            longest = std::max(longest, Milliseconds() - before);
        }
        return longest;
    }
    static double Median(int frames) {
        std::vector<double> all;
        while (frames-- > 0) all.push_back(Longest(1));
        std::nth_element(all.begin(), all.begin() + std::ptrdiff_t(all.size() / 2), all.end());
        return all[all.size() / 2];
    }
    static PlayerController& Leader() { return *Tracker::ST->playerController; }
    static SceneController& Scene() { return **SceneController::sceneController; }
    static double Begin() {
        Saved().NewGame();
        return Longest(60);
    }
    static double Travel(const char* scene, Vec2 place) {
        Scene().loadNewArea->StartNewGame(scene, {place, -1});
        return Longest(150);
    }
    static double Walk(Vec2 place) {
        InputEvents::Click(Leader().mainCamera->WorldToScreen(place));
        return Longest(150);
    }
    // All places of the later game, one after the other.
    static double TravelFar() {
        struct Place { const char* scene; Vec2 where; };
        double longest = 0;
        for (const Place& place : {Place{"underground_RenaultsShelter", {22, 8}}, Place{"indoor_Zezivarod_Cottage", {6, 6}}, Place{"town_Dizaruz_indoors", {2, 17}},
                                   Place{"indoor_Tethrys_door1", {14, 14}}, Place{"underground_Bleak_Halls_lvl1", {22, 28}}, Place{"outdoor_Gammon_door1", {9, 12}},
                                   Place{"underground_Miala_door1", {17, 12}}, Place{"outdoor_White_Hill", {6, 5}}})
            longest = std::max(longest, Travel(place.scene, place.where));
        return longest;
    }
    static double Fight() {
        for (const Handle<EntityController>& creature : Scene().allEntities)
            if (creature && creature->isMonster) {
                Leader().TriggerCombatFromOtherSource(*creature, List<Handle<EntityController>>(newList));
                break;
            }
        return Longest(300);
    }
};

void Moments(benchmark::State& state) {
    constexpr const char *caverns = "underground_Zezivarod_Caverns_lvl1", *vale = "outdoor_Zezivarod_Vale";
    auto& shown = state.counters;
    // The least of several journeys: what others do on the machine only ever adds.
    const auto note = [&](const char* moment, double longest) {
        shown[moment] = shown.contains(moment) ? std::min(double(shown[moment]), longest) : longest;
    };
    for (auto _ : state) {
        Journey journey;
        note("1 start", std::max(journey.Longest(2), journey.Begin()));
        note("2 first steps", std::max(journey.Walk({15, -32}), journey.Walk({19, -32})));
        note("3 usual frame", journey.Median(100));
        note("4 first visit", journey.Travel(vale, {16, 14}));
        note("5 second visit", journey.Travel(caverns, {19, -32}));
        note("6 far places", journey.TravelFar());
        journey.Travel(caverns, {19, -32});
        note("7 first battle", journey.Fight());
        if (!journey.Scene().inCombat) return state.SkipWithError("there was no battle");
        note("8 usual frame in battle", journey.Median(100));
        note("9 MB", Megabytes());
    }
}
BENCHMARK(Moments)->Iterations(7)->Unit(benchmark::kMillisecond);

} // namespace
