#include "platform/Content.h"
#include "platform/Display.h"
#include "platform/MainLoop.h"
#include "platform/Scenes.h"
#include <cstdio>
#include <cstring>

// tessarine [--scene NAME] [--window WIDTHxHEIGHT] [--picture FILE [--frames N]]
struct Options {
    std::string scene = "menu_start";
    int width = 1280, height = 720;
    std::string picture;            // draws unseen, writes it after so many frames, and ends
    int frames = 60;
};

static Options Read(int count, char** words) {
    Options options;
    for (int i = 1; i + 1 < count; i += 2) {
        const std::string name = words[i];
        if (name == "--scene") options.scene = words[i + 1];
        else if (name == "--window") std::sscanf(words[i + 1], "%dx%d", &options.width, &options.height);
        else if (name == "--picture") options.picture = words[i + 1];
        else if (name == "--frames") options.frames = std::atoi(words[i + 1]);
    }
    return options;
}

// Beside the program, or where it was built from.
static std::filesystem::path ContentFolder(const char* program) {
    const auto beside = std::filesystem::path(program).parent_path();
    for (const auto& folder : {beside / "content", beside / ".." / "content"}) if (std::filesystem::exists(folder)) return folder;
    return "content";
}

int main(int count, char** words) {
    const Options options = Read(count, words);
    try {
        World::Begin();
        Content::Open(ContentFolder(words[0]));
        if (options.picture.empty()) Display::Open("Tessarine", options.width, options.height);
        else Display::OpenUnseen(options.width, options.height);
        Scenes::Load(options.scene);
        if (options.picture.empty()) RunUntilQuit();
        for (int i = 0; i < options.frames && !options.picture.empty(); ++i) {
            if (i == options.frames - 1) Display::CaptureTo(options.picture);
            World::Frame(1.f / 60);
        }
        World::Begin();
        Display::Close();
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
    return 0;
}
