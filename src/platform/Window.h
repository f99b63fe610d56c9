#pragma once
#include "platform/Values.h"
#include <string>

struct SDL_Window;

// The game's window, with all that is needed to draw into it. There is one at a time, and drawing belongs to the thread that
// opened it. Whoever takes in the player's input also hears from the system what happens to the window.
class Window {
public:
    // Each throws std::runtime_error with one line for the player when this machine cannot do it.
    static Window FullScreen(const std::string& title);                             // without borders, as large as the display
    static Window Sized(const std::string& title, int width, int height);
    static Window Unseen(int width, int height);                                    // needs no display

    ~Window();
    Window(const Window&) = delete;

    // In pixels. Displays with fine pixels have more of them than the window has points.
    Vec2 Size() const;
    Vec2 DisplaySize() const;                   // of the display it is on
    float RefreshRate() const;                  // pictures a second that this display shows
    bool IsHidden() const;                      // minimised, or on no screen

    void ShowFullScreen();
    void ShowSized(int width, int height);
    void WaitForDisplay(int refreshes);         // 0: pictures are shown as fast as they come
    void ShowPicture();                         // what was drawn since the last call

    bool IsUnseen() const { return isUnseen_; }
    SDL_Window* Handle() const { return window_; }

private:
    Window(const std::string& title, int width, int height, bool isFullScreen, bool isUnseen);
    void Open(const std::string& title, int width, int height, unsigned flags);
    void Close();

    SDL_Window* window_ = nullptr;
    void* context_ = nullptr;
    bool isUnseen_;
};
