#include "platform/Content.h"
#include "platform/Files.h"
#include "platform/Preferences.h"
#include "platform/Random.h"
#include "platform/Screen.h"
#include <gtest/gtest.h>
#include <unistd.h>

// Every test begins alike, whichever others ran before it: with the same chance and the same screen, and with an empty folder for the player's
// files, far from those of whoever runs the tests.
namespace {

struct FreshStart : testing::EmptyTestEventListener {
    const Files::Path folder = std::filesystem::temp_directory_path() / ("tessarine-test-" + std::to_string(getpid()));

    void OnTestStart(const testing::TestInfo&) override {
        const char* seed = std::getenv("SEED");                 // SEED=7 build/tests: another chance
        Random::Seed(seed ? std::strtoull(seed, nullptr, 10) : 1);
        Screen::width = 1280;
        Screen::height = 720;
        Files::UseDataFolder(folder);
        Preferences::Forget();
        Content::Complaints();                                  // what others broke on purpose
    }
    void OnTestEnd(const testing::TestInfo&) override {
        Files::FinishWork();
        Preferences::Forget();
        std::filesystem::remove_all(folder);
    }
};

const bool isAdded = (testing::UnitTest::GetInstance()->listeners().Append(new FreshStart), true);

} // namespace
