#include "platform/MainLoop.h"
#include "platform/Device.h"
#include "platform/Display.h"
#include "platform/InputDevices.h"
#include "platform/World.h"
#include <chrono>
#include <csignal>
#include <thread>

// More frames than the display shows would only empty the battery. A hidden window is nobody's worry: the game just goes on.
static double FramesASecond() {
    constexpr double whileHidden = 30;
    if (Display::IsHidden()) return whileHidden;
    const double shown = double(Display::RefreshRate()) / std::max(*Device::refreshesPerFrame, 1), wished = *Device::frameRate;
    if (wished <= 0) return shown;
    return *Device::refreshesPerFrame > 0 ? std::min(shown, wished) : wished;
}

// Whoever closes the terminal in which the game was started ends it, as by closing the window; unless it was told to stay.
static volatile std::sig_atomic_t isTerminalClosed = false;
static void HearTerminal() { if (std::signal(SIGHUP, [](int) { isTerminalClosed = true; }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN); }

void RunUntilQuit() {
    HearTerminal();
    using Clock = std::chrono::steady_clock;
    auto before = Clock::now(), due = before;
    while (!*Device::isQuitting && !isTerminalClosed) {
        const auto now = Clock::now();
        const float passed = std::chrono::duration<float>(now - before).count();
        before = now;
        InputDevices::Poll();
        World::Frame(std::min(passed, 0.25f));          // after a standstill of the machine the game goes on where it was
        // Most displays let each picture wait for its turn. Then nearly all of the frame's time is over, and there is no need to sleep.
        const auto frame = std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(1 / FramesASecond()));
        due += frame;
        if (Clock::now() > due - frame / 5) due = Clock::now();
        else std::this_thread::sleep_until(due);
    }
}
