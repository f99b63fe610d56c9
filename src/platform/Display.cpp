/*
 * Holds the one open window with its painter and frame builder, and draws a frame into it on each
 * DrawFrame. Open and OpenUnseen replace what was there, and the calls that need a window do
 * nothing or give a default while there is none. CaptureTo only queues a path; the next DrawFrame
 * draws, writes the queued pictures and then shows the result.
 */
#include "platform/Display.h"
#include "platform/Device.h"
#include "platform/FrameBuilder.h"
#include "platform/InputDevices.h"
#include "platform/InputEvents.h"
#include "platform/Log.h"
#include "platform/Mixer.h"
#include "platform/Screen.h"
#include <fstream>

namespace {

// The order of the members matters: the painter is built from the window and the builder from the
// painter, and they are destroyed in reverse.
struct Shown {
    Window window;
    Painter painter{window};
    FrameBuilder builder{painter};
    int refreshesPerFrame = -1;                     // as the window was told last
    explicit Shown(auto&& open) : window(open()) {}
};
std::unique_ptr<Shown> shown;
std::vector<std::filesystem::path> wanted;          // pictures of this frame

void FitScreen() {
    Screen::width = int(shown->window.Size().x);
    Screen::height = int(shown->window.Size().y);
}

} // namespace

void Display::Open(const std::string& title, int width, int height) {
    // The old window goes first. If opening the new one throws, `shown` stays empty and IsOpen
    // gives false.
    Close();
    shown = std::make_unique<Shown>([&] { return width > 0 && height > 0 ? Window::Sized(title, width, height) : Window::FullScreen(title); });
    FitScreen();
    InputDevices::Begin();
    Mixer::Open();
}

void Display::OpenUnseen(int width, int height) {
    Close();
    shown = std::make_unique<Shown>([&] { return Window::Unseen(width, height); });
    FitScreen();
}

void Display::Close() {
    if (!shown) return;
    // OpenUnseen does not begin the input devices, so they are ended only for a window made by
    // Open.
    if (!shown->window.IsUnseen()) InputDevices::End();
    Mixer::Close();
    shown = nullptr;
}

bool Display::IsOpen() { return bool(shown); }
bool Display::IsHidden() { return shown && shown->window.IsHidden(); }
float Display::RefreshRate() { return shown ? shown->window.RefreshRate() : 60; }

Vec2 Display::ScreenSize() { return shown && !shown->window.IsUnseen() ? shown->window.DisplaySize() : Vec2{1920, 1080}; }
void Display::ShowFullScreen() { if (shown) shown->window.ShowFullScreen(); }
void Display::ShowSized(int width, int height) { if (shown) shown->window.ShowSized(width, height); }

Picture Display::Capture() { return shown ? shown->painter.Capture() : Picture(); }

void Display::CaptureTo(std::filesystem::path file) {
    if (!shown) OpenUnseen(Screen::width, Screen::height);
    wanted.push_back(std::move(file));
}

Display::Effort Display::LastEffort() {
    if (!shown) return {};
    const Painter::Effort effort = shown->painter.LastEffort();
    return {effort.drawCalls, effort.quads};
}

void Display::DrawFrame() {
    // A hidden window is still drawn when a picture is wanted, otherwise the request would wait
    // until it is visible again.
    if (!shown || (shown->window.IsHidden() && wanted.empty())) return;
    FitScreen();
    const int refreshes = *Device::refreshesPerFrame;
    // The window is told only when the number changes. The -1 at the start differs from 0 and 1,
    // so a new window is told in its first frame.
    if (std::exchange(shown->refreshesPerFrame, refreshes) != refreshes) shown->window.WaitForDisplay(refreshes);
    shown->painter.Draw(shown->builder.Build());
    // Empties the list before writing, so each request is served once, even when its file fails.
    for (const std::filesystem::path& file : std::exchange(wanted, {})) {
        const std::vector<std::uint8_t> png = shown->painter.Capture().ToPng();
        std::ofstream stream(file, std::ios::binary);
        // A stream that could not open its file fails here too. The error is logged and the next
        // picture still gets its turn.
        if (!stream.write(reinterpret_cast<const char*>(png.data()), std::streamsize(png.size()))) Log::Error("the picture cannot be written: ", file.string());
    }
    shown->window.ShowPicture();
}
