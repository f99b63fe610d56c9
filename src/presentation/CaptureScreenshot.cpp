/*
 * Saves a reduced picture of the finished frame to the data folder, then loads that file as a
 * sprite and shows it in image if there is one.
 */
#include "presentation/CaptureScreenshot.h"
#include "platform/Display.h"
#include "platform/Graphic.h"
#include "platform/Log.h"
#include "platform/Screen.h"

DESCRIBE(CaptureScreenshot, UpdateScreenshotTexture);

Files::Result CaptureScreenshot::Write(const Files::Path& file, Vec2 size) {
    const Picture screen = Display::Capture();
    // A size of zero skips the resizing. Otherwise fractions are cut off: a window 1366 wide gives
    // a quarter of 341.5, so 341 pixels.
    const std::vector<std::uint8_t> png = (size == Vec2() ? screen : screen.Resized(int(size.x), int(size.y))).ToPng();
    if (png.empty()) return {"Nothing has been drawn yet."};
    return Files::Write(file, {reinterpret_cast<const char*>(png.data()), png.size()});
}

Routine CaptureScreenshot::UpdateScreenshotTexture() {
    co_await EndOfFrame;
    const Files::Path file = Files::DataFolder() / "Screenshot.png";
    if (const Files::Result done = Write(file, {float(Screen::width / 4), float(Screen::height / 4)}); !done) Log::Warning(done.whyNot);
    ScreenshotTexture = SpriteOfFile(file);
    if (image) image->sprite = ScreenshotTexture;
}
