#include "platform/MainLoop.h"
#include "platform/Device.h"
#include "platform/InputDevices.h"
#include "platform/World.h"
#include <chrono>
#include <thread>

void RunUntilQuit() {
    using Clock = std::chrono::steady_clock;
    auto before = Clock::now();
    while (!*Device::isQuitting) {
        const auto now = Clock::now();
        const float passed = std::chrono::duration<float>(now - before).count();
        before = now;
        InputDevices::Poll();
        World::Frame(std::min(passed, 0.25f));          // after a standstill of the machine the game goes on where it was
        if (*Device::frameRate > 0) std::this_thread::sleep_until(now + std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(1.0 / *Device::frameRate)));
    }
}
