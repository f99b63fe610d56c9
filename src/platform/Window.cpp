/*
 * Brings up SDL's video part, a window and an OpenGL ES 3 context together, and takes them down
 * together. The constructor starts video, then opens; if X11 gives no context it closes all and
 * tries once more through EGL. Failure leaves as a std::runtime_error, after what was begun has
 * been undone, since no destructor runs for an object whose constructor threw. The remaining
 * methods pass questions and changes on to SDL for the one window held here.
 */
#include "platform/Window.h"
#include <SDL.h>
#include <algorithm>
#include <cstdlib>
#include <dlfcn.h>
#include <stdexcept>

[[noreturn]] static void Refuse(const std::string& why) { throw std::runtime_error(why); }

// Without a display SDL quietly takes a driver that draws where nobody looks.
static void StartVideo(bool unseen) {
    // Override priority beats an SDL_VIDEODRIVER from the environment. The hint is reset right
    // after the start, so that a later visible window does not inherit it.
    if (unseen) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
    const bool isRunning = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    if (unseen) SDL_ResetHint(SDL_HINT_VIDEODRIVER);
    if (!isRunning) Refuse(std::string("No display was found to open a window on (") + SDL_GetError() + ").");
    const std::string driver = SDL_GetCurrentVideoDriver();
    // Whoever names a driver in the environment gets it, even one that shows nothing. Otherwise
    // such a driver counts as a failure, and the video part that has just started is given back
    // before the throw.
    if (!unseen && !std::getenv("SDL_VIDEODRIVER") && (driver == "offscreen" || driver == "dummy")) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        Refuse("No display was found to open a window on.");
    }
}

namespace {

// Without a driver for the graphics card, what is asked of an X server fails. Unless somebody hears of it, that ends the
// program at once with a raw message.
class XErrorsHeard {
public:
    XErrorsHeard() : before_(Set([](void*, void*) { return 0; })) {}
    ~XErrorsHeard() { Set(before_); }
private:
    using Handler = int (*)(void* display, void* error);
    static Handler Set(Handler handler) {
        // RTLD_NOLOAD finds the library only if it is loaded already, so nothing of X is pulled in
        // on other systems. The dlclose below gives back just the reference taken here.
        void* const library = dlopen("libX11.so.6", RTLD_LAZY | RTLD_NOLOAD);
        const auto set = library ? reinterpret_cast<Handler (*)(Handler)>(dlsym(library, "XSetErrorHandler")) : nullptr;
        const Handler before = set ? set(handler) : nullptr;
        if (library) dlclose(library);
        return before;
    }
    // Null if there was no library; for XSetErrorHandler null means the default handler.
    Handler before_;
};

} // namespace

// Nobody reaches the edges of a window that is larger than its display.
static void Fit(int display, int& width, int& height) {
    SDL_Rect room;
    // If the bounds are unknown the wish stands. Each side is cut by itself: 1280 x 1024 in a room
    // of 1366 x 728 becomes 1280 x 728.
    if (SDL_GetDisplayUsableBounds(display, &room) != 0) return;
    width = std::min(width, room.w);
    height = std::min(height, room.h);
}

Window::Window(const std::string& title, int width, int height, bool isFullScreen, bool isUnseen) : isUnseen_(isUnseen) {
    StartVideo(isUnseen);
    // There is no window yet to tell which display it will be on, so the first one is measured.
    if (!isUnseen) Fit(0, width, height);
    const unsigned flags = SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI | (isFullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    // Must follow StartVideo, as it finds libX11 only once that is loaded. It lasts to the end of
    // the constructor and so covers both attempts.
    const XErrorsHeard heard;
    Open(title, width, height, flags);
    if (!context_ && SDL_GetCurrentVideoDriver() == std::string("x11")) {
        // Some X servers know only the newer way to a drawing context.
        Close();
        SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
        StartVideo(isUnseen);
        Open(title, width, height, flags);
    }
    if (!context_) {
        // Copied first, because the SDL calls in Close may overwrite the message.
        const std::string reason = SDL_GetError();
        Close();
        Refuse("No driver for OpenGL ES 3 was found (" + reason + "). On Debian install libgl1-mesa-dri and libegl1.");
    }
}

// Does not throw: a null context_ tells the constructor of a failure, while window_ may still be
// set. The attributes come first because SDL reads them when it creates the window and the
// context.
void Window::Open(const std::string& title, int width, int height, unsigned flags) {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    window_ = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height, flags);
    context_ = window_ ? SDL_GL_CreateContext(window_) : nullptr;
}

// Copes with a half-opened window. The context goes before its window, and the last call balances
// one successful StartVideo.
void Window::Close() {
    if (context_) SDL_GL_DeleteContext(context_);
    if (window_) SDL_DestroyWindow(window_);
    window_ = nullptr;
    context_ = nullptr;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

Window::~Window() { Close(); }

Window Window::FullScreen(const std::string& title) { return {title, 1280, 720, true, false}; }
Window Window::Sized(const std::string& title, int width, int height) { return {title, width, height, false, false}; }
Window Window::Unseen(int width, int height) { return {"", width, height, false, true}; }

Vec2 Window::Size() const {
    // With a scale of 2, a window of 1280 x 720 points gives 2560 x 1440 here.
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window_, &width, &height);
    return {float(width), float(height)};
}

Vec2 Window::DisplaySize() const {
    SDL_DisplayMode mode{};
    if (SDL_GetDesktopDisplayMode(SDL_GetWindowDisplayIndex(window_), &mode) != 0) return Size();
    return {float(mode.w), float(mode.h)};
}

float Window::RefreshRate() const {
    SDL_DisplayMode mode{};
    const bool isKnown = SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(window_), &mode) == 0 && mode.refresh_rate > 0;
    // SDL reports 0 for a rate that it does not know; callers then get 60, so they can divide by
    // it.
    return isKnown ? float(mode.refresh_rate) : 60;
}

// An unseen window never counts as hidden, whatever its flags say.
bool Window::IsHidden() const { return !isUnseen_ && (SDL_GetWindowFlags(window_) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED)) != 0; }

void Window::ShowFullScreen() { SDL_SetWindowFullscreen(window_, SDL_WINDOW_FULLSCREEN_DESKTOP); }

void Window::ShowSized(int width, int height) {
    // Full screen is left first, so that the size and position below apply to an ordinary window.
    SDL_SetWindowFullscreen(window_, 0);
    if (!isUnseen_) Fit(SDL_GetWindowDisplayIndex(window_), width, height);
    SDL_SetWindowSize(window_, width, height);
    SDL_SetWindowPosition(window_, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED);
}

void Window::WaitForDisplay(int refreshes) { SDL_GL_SetSwapInterval(refreshes); }
void Window::ShowPicture() { SDL_GL_SwapWindow(window_); }
