#include "platform/MainLoop.h"
#include "platform/Device.h"
#include "platform/Display.h"
#include "platform/InputDevices.h"
#include "platform/World.h"
#include <chrono>
#include <thread>

// More frames than the display shows would only empty the battery. A hidden window is nobody's worry: the game just goes on.
static double FramesASecond() {
    constexpr double whileHidden = 30;
    if (Display::IsHidden()) return whileHidden;
    const double shown = double(Display::RefreshRate()) / std::max(*Device::refreshesPerFrame, 1), wished = *Device::frameRate;
    if (wished <= 0) return shown;
    return *Device::refreshesPerFrame > 0 ? std::min(shown, wished) : wished;
}

void RunUntilQuit() {
    using Clock = std::chrono::steady_clock;
    using Seconds = std::chrono::duration<double>;
    auto before = Clock::now();
    while (!*Device::isQuitting) {
        const auto now = Clock::now();
        const float passed = std::chrono::duration<float>(now - before).count();
        before = now;
        InputDevices::Poll();
        World::Frame(std::min(passed, 0.25f));          // after a standstill of the machine the game goes on where it was
        // Most displays let each picture wait for its turn; then the little that is left here is none of our business.
        const Seconds frame(1 / FramesASecond());
        if (Clock::now() - now < frame * 0.8) std::this_thread::sleep_until(now + std::chrono::duration_cast<Clock::duration>(frame));
    }
}
