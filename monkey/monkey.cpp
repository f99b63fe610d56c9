#include "monkey/Press.h"
#include "monkey/Promises.h"
#include "platform/Display.h"
#include "platform/Files.h"
#include "platform/Random.h"
#include "platform/Time.h"
#include <chrono>
#include <csignal>
#include <cstring>
#include <fstream>
#include <iostream>
#include <map>
#include <optional>
#include <ranges>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

// A random player. It plays the real game by presses of mouse, keys and pad, from the making of a hero to the last battles, without
// a window and much faster than people do, and tells how it broke what players take for granted: the promises in Promises.cpp.
//
//     cmake --build build --target monkey
//     build/monkey --minutes 60
//
// Of each new fault it keeps the fewest presses that still lead there. To see them again, with pictures of the last 20:
//
//     build/monkey --replay monkey-3.txt --pictures /tmp
//
// Other options: --seed N (the first run; each has a seed of its own), --presses N (in one run).

namespace {

using Presses = std::vector<Press>;
using Clock = std::chrono::steady_clock;
Files::Path pictures;                                           // where they go, if any are wanted
const Files::Path folder = std::filesystem::temp_directory_path() / ("tessarine-monkey-" + std::to_string(getpid()));

std::ostream& operator<<(std::ostream& out, const Press& press) { return out << press.number << ' ' << press.frames << ' ' << press.kind << ' ' << press.what << '\n'; }

Presses Read(const Files::Path& file) {
    Presses all;
    std::ifstream in(file);
    for (Press press; in >> press.number >> press.frames >> press.kind && std::getline(in.ignore(), press.what);) all.push_back(press);
    return all;
}

// ---- One run

// The same in every run. Within a frame it goes on by being looked at, for those who give up after a while.
std::int64_t GameMilliseconds() {
    static std::int64_t looks = 0;
    return 1'700'000'000'000 + std::int64_t(Time::real * 1000) + ++looks / 100;
}

// What grows a little each time shows best when few presses are made over and over: "0 25 again" plays all before it 25 times.
Presses Unrolled(Presses presses) {
    if (presses.empty() || presses.back().kind != "again") return presses;
    const int times = presses.back().frames;
    presses.pop_back();
    const Presses once = presses;
    for (int i = 1; i < times; ++i) presses.insert(presses.end(), once.begin(), once.end());
    return presses;
}

// Plays what was recorded or, without that, `count` presses as chance wants them.
void Play(int seed, int count, const std::optional<Presses>& recorded) {
    Files::UseDataFolder(folder / "data");
    Time::SetMilliseconds(GameMilliseconds);
    std::mt19937 dice{unsigned(seed)};
    std::ofstream record(folder / "presses");
    try {
        Random::Seed(1);
        StartGame();
        for (int i = 0; i < (recorded ? int(recorded->size()) : count); ++i) {
            alarm(120);                                         // ends a frame that doesn't
            Press press = recorded ? (*recorded)[std::size_t(i)] : ChoosePress(dice);
            if (!recorded) press.number = seed * std::int64_t(100'000) + i;
            record << press << std::flush;
            Random::Seed(std::uint64_t(press.number));
            Make(press);
            if (!pictures.empty() && int(recorded->size()) - i <= 20) Display::CaptureTo(pictures / (std::to_string(press.number) + ".png"));
        }
        if (recorded) Pass(25 * 60);                            // some faults take their time to show
    } catch (const Broken& broken) {
        std::ofstream(folder / "broken") << broken.promise << '\n' << broken.how;
        if (pictures.empty()) return;
        Display::CaptureTo(pictures / "broken.png");
        World::Frame(0);
    }
}

struct Run { Presses presses; Broken broken; };                 // without a promise: all were kept

// In a process of its own, so that neither a crash nor an endless frame ends the monkey.
Run Try(int seed, int count, const std::optional<Presses>& recorded = {}) {
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder / "data");
    const pid_t child = fork();
    if (child == 0) {
        prctl(PR_SET_PDEATHSIG, SIGKILL);                       // nobody is left to look at it
        if (!std::freopen((folder / "log").c_str(), "w", stderr)) _exit(1);
        std::setvbuf(stderr, nullptr, _IOLBF, BUFSIZ);          // complete even after a crash
        Play(seed, count, recorded ? Unrolled(*recorded) : recorded);
        _exit(0);
    }
    int status = 0;
    waitpid(child, &status, 0);
    Run run{recorded ? *recorded : Read(folder / "presses"), {}};
    std::ifstream broken(folder / "broken");
    std::getline(broken, run.broken.promise);
    std::getline(broken, run.broken.how, '\0');
    if (WIFSIGNALED(status)) run.broken = {"the game doesn't crash", strsignal(WTERMSIG(status))};
    else if (WEXITSTATUS(status)) run.broken = {"the game doesn't crash", Files::Read(folder / "log").bytes};
    return run;
}

// ---- The fewest presses that still break it

Presses Shorten(Presses presses, const Broken& broken, Clock::time_point end) {
    const auto breaksToo = [&](const Presses& fewer) { return Clock::now() < end && Try(0, 0, fewer).broken.Name() == broken.Name(); };
    for (std::size_t last = 2; last < presses.size(); last *= 3) {
        Presses fewer(presses.end() - long(last), presses.end());
        if (broken.promise.find("level") != std::string::npos) fewer.push_back({0, 25, "again", "and again"});
        if (!breaksToo(fewer)) continue;
        presses = fewer;
        break;
    }
    for (std::size_t size = (presses.size() + 1) / 2; size > 0; size = size > 1 ? (size + 1) / 2 : 0)
        for (std::size_t from = 0; from < presses.size();) {
            Presses fewer = presses;
            fewer.erase(fewer.begin() + long(from), fewer.begin() + long(std::min(from + size, presses.size())));
            if (breaksToo(fewer)) presses = fewer;
            else from += size;
        }
    return presses;
}

void Tell(const Broken& broken, const Presses& presses) {
    std::cout << "Broken: " << broken.promise << "\n    " << broken.how << '\n';
    if (presses.size() > 40) std::cout << "    ...\n";
    for (const Press& press : presses | std::views::drop(std::max<long>(0, long(presses.size()) - 40))) std::cout << "    " << press;
    std::cout << std::endl;
}

} // namespace

int main(int count, char** words) {
    int seed = 1, presses = 2000, minutes = 10;
    Files::Path replay;
    for (int i = 1; i + 1 < count; i += 2) {
        const std::string name = words[i], value = words[i + 1];
        if (name == "--seed") seed = std::stoi(value);
        else if (name == "--presses") presses = std::stoi(value);
        else if (name == "--minutes") minutes = std::stoi(value);
        else if (name == "--replay") replay = value;
        else if (name == "--pictures") pictures = value;
    }
    if (!replay.empty()) {
        const Presses recorded = Read(replay);
        const Run run = Try(0, 0, recorded);
        std::cout << Files::Read(folder / "log").bytes;
        Tell(run.broken, run.presses);
        std::filesystem::remove_all(folder);
        return !run.broken.promise.empty();
    }
    std::map<std::string, int> faults;
    const auto end = Clock::now() + std::chrono::minutes(minutes);
    for (; Clock::now() < end; ++seed) {
        const Run run = Try(seed, presses);
        if (run.broken.promise.empty() || faults[run.broken.Name()]++ > 0) continue;
        const Presses fewest = Shorten(run.presses, run.broken, Clock::now() + std::chrono::minutes(4));
        const std::string file = "monkey-" + std::to_string(seed) + ".txt";
        for (std::ofstream out(file); const Press& press : fewest) out << press;
        std::cout << file << "  ";
        Tell(run.broken, fewest);
        knownFaults.push_back(run.broken.Name());
    }
    for (const auto& [name, times] : faults) std::cout << times << " times " << name << '\n';
    std::filesystem::remove_all(folder);
    return !faults.empty();
}
