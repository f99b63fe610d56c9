#include "core/GameVariables.h"
#include "core/Services.h"
#include "exploration/LoadNewArea.h"
#include "lifecycle/Database.h"
#include "platform/Content.h"
#include "platform/Display.h"
#include "platform/Files.h"
#include "platform/MainLoop.h"
#include "platform/Scenes.h"
#include "presentation/CaptureScreenshot.h"
#include "world/SceneController.h"
#include <charconv>
#include <cstdio>

// tessarine [--scene PLACE] [--window WIDTHxHEIGHT] [--picture FILE [--frames N]]
struct Options {
    std::string scene = "menu_start";           // or a place, where a new game begins
    int width = 1280, height = 720;
    std::string picture;            // draws unseen, writes it after so many frames, and ends
    int frames = 60;
};

static Options Read(int count, char** words) {
    static constexpr int largest = 8192;        // no display has more pixels in a row, and not every driver draws more
    Options options;
    for (int i = 1; i < count; i += 2) {
        const std::string name = words[i], value = i + 1 < count ? words[i + 1] : "";
        const auto isNumber = [&](int& number) {
            const char* const end = value.data() + value.size();
            return std::from_chars(value.data(), end, number).ptr == end && number > 0;
        };
        bool isFine = !value.empty();
        if (name == "--scene") options.scene = value;
        else if (name == "--window") isFine = std::sscanf(value.c_str(), "%dx%d", &options.width, &options.height) == 2 && std::max(options.width, options.height) <= largest;
        else if (name == "--picture") options.picture = value;
        else if (name == "--frames") isFine = isFine && isNumber(options.frames);
        else throw std::runtime_error("There is no option " + name + ".");
        if (!isFine) throw std::runtime_error(name + " cannot be \"" + value + "\".");
    }
    return options;
}

// Beside the program, or where it was built from. By which link or name it was started doesn't matter.
static std::filesystem::path ContentFolder() {
    const auto beside = std::filesystem::canonical("/proc/self/exe").parent_path();
    for (const auto& folder : {beside / "content", beside.parent_path() / "content"}) if (std::filesystem::exists(folder)) return folder;
    throw std::runtime_error("The game's folder \"content\" is neither in " + beside.string() + " nor beside it.");
}

static void Load(const std::string& scene) {
    Scenes::Load(scene);
    World::Frame(0);
    if (!World::Roots().IsEmpty()) return;
    throw std::runtime_error("The scene " + scene + " cannot be loaded from " + Content::Folder().string() + ".");
}

static bool IsPlace(const std::string& scene) {
    bool isPlace = false;
    World::Apart([&] { for (const Handle<Object>& one : Content::BuildScene(scene)) isPlace |= bool(one->GetInChildren<SceneController>()); });
    return isPlace;
}

// A place of the game cannot stand alone: a new game begins at the title, and goes there at once.
static void Begin(const std::string& scene) {
    if (scene == "menu_start" || !IsPlace(scene)) return Load(scene);
    Load("menu_start");
    World::Frame(0);
    Saved().NewGame();
    for (int i = 0; i < 3; ++i) World::Frame(0);                    // until the party stands in the first caverns
    Variables().cheatTeleporting = true;            // to its TeleportHere
    SceneController::sceneController->loadNewArea->StartNewGame(scene, {});
}

static void WritePicture(const std::string& file) {
    if (const Files::Result written = CaptureScreenshot::Write(file, {}); !written) throw std::runtime_error("No picture was written. " + written.whyNot);
}

int main(int count, char** words) {
    try {
        const Options options = Read(count, words);
        World::Begin();
        Content::Open(ContentFolder());
        if (options.picture.empty()) Display::Open("Tessarine", options.width, options.height);
        else Display::OpenUnseen(options.width, options.height);
        Begin(options.scene);
        if (options.picture.empty()) RunUntilQuit();
        else {
            for (int i = 1; i < options.frames; ++i) World::Frame(1.f / 60);
            WritePicture(options.picture);
        }
        World::Begin();
        Display::Close();
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
    return 0;
}
