#pragma once
#include "platform/Component.h"
#include "platform/Files.h"

class Sprite;

// Keeps a picture of the screen, a quarter as wide and high, for whoever wants to show it.
class CaptureScreenshot : public Component {
    DESCRIBED(CaptureScreenshot)
    FIELD(Ref<Sprite>, ScreenshotTexture);
    FIELD(Handle<class Image>, image);              // shows each new one

    Routine UpdateScreenshotTexture();              // once the frame is drawn
    static Files::Result Write(const Files::Path& file, Vec2 size);         // the last frame; size 0: as large as the window
};
