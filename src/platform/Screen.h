#pragma once
#include "platform/Values.h"

// The window's inside, in pixels. Without a window it has the size that tests or options give it.
struct Screen {
    static inline int width = 1280;
    static inline int height = 720;
    static Vec2 Size() { return {float(width), float(height)}; }
};
