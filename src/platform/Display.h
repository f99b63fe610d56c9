#pragma once
#include "platform/Picture.h"
#include "platform/World.h"

// Shows the world: opens the game's window and draws every frame into it. Without a window nothing is drawn, and the game
// runs the same.
class Display {
public:
    // Each throws std::runtime_error with one line for the player when this machine cannot do it.
    static void Open(const std::string& title, int width, int height);      // 0 x 0: full screen
    static void OpenUnseen(int width, int height);                          // draws, but needs no display: for tests and pictures
    static void Close();
    static bool IsOpen();
    static bool IsHidden();                                                 // the window is minimised, say: nothing is drawn meanwhile
    static float RefreshRate();                                             // pictures a second that the display shows

    static Vec2 ScreenSize();                                               // of the display that the window is on
    static void ShowFullScreen();
    static void ShowSized(int width, int height);

    static Picture Capture();                                               // as the last frame left it; empty without a window
    // Writes the picture of this frame as a PNG once it is drawn, before the routines that wait for the frame's end go on.
    // Without a window it draws unseen for that.
    static void CaptureTo(std::filesystem::path file);

    static inline ClassWide<Color> ambientLight{Color{1, 1, 1, 1}};         // on what lit cameras see, before lamps add to it

    struct Effort { int drawCalls = 0, quads = 0; };
    static Effort LastEffort();

private:
    friend class World;
    static void DrawFrame();
};
