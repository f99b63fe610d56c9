#pragma once

// The real keyboard, mouse, touch screen and pads, and what else the machine does for the game (links, clipboard). They are
// heard through SDL while a window is open.
class InputDevices {
public:
    static void Begin();            // once the window stands
    static void Poll();             // before each frame
    static void End();              // before the window goes
};
