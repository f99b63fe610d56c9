/*
 * Times opening the content folder and loading all its sounds, and sets each beside a plain loop
 * that does only the file work. The gap within a pair is what the content code itself costs.
 */
#include "platform/Clip.h"
#include "platform/Content.h"
#include "platform/World.h"
#include <benchmark/benchmark.h>
#include <fstream>

// What the start takes, each beside the least that could do: walking through the folder, and reading the files.
extern const std::string contentFolder;

namespace {

void Index(benchmark::State& state) { for (auto _ : state) Content::Open(contentFolder); }
BENCHMARK(Index)->Unit(benchmark::kMillisecond);

void WalkThroughTheFolder(benchmark::State& state) {
    for (auto _ : state)
        for (const auto& entry : std::filesystem::recursive_directory_iterator(contentFolder))
            benchmark::DoNotOptimize(entry.is_regular_file());
}
BENCHMARK(WalkThroughTheFolder)->Unit(benchmark::kMillisecond);

void LengthsOfAllSounds(benchmark::State& state) {
    for (auto _ : state) {
        // Opening is kept off the clock, so that only the loading below it counts.
        state.PauseTiming();
        Content::Open(contentFolder);
        state.ResumeTiming();
        benchmark::DoNotOptimize(Content::LoadAll<Clip>("").Count());
    }
}
BENCHMARK(LengthsOfAllSounds)->Unit(benchmark::kMillisecond);

void ReadAllSounds(benchmark::State& state) {
    Content::Open(contentFolder);
    // The buffer holds 64 KiB (1 << 16), so of a longer file only the beginning is read; a shorter
    // one just ends the read early.
    std::string bytes(1 << 16, '\0');
    for (auto _ : state)
        for (const std::string& path : Content::Paths("sounds"))
            if (const auto file = Content::FileOf("sounds", path, ".ogg"))
                std::ifstream(*file, std::ios::binary).read(bytes.data(), std::streamsize(bytes.size()));
}
BENCHMARK(ReadAllSounds)->Unit(benchmark::kMillisecond);

} // namespace
