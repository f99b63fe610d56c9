#pragma once
#include <cstdint>

// The two clocks of the world. Game time runs at `scale` and stands still while it is 0; real time never does.
struct Time {
    static inline float scale = 1;
    static inline float frame = 0;              // game seconds that the last frame took; moves and fades are multiplied by it
    static inline float realFrame = 0;
    static inline float smoothFrame = 0;        // game seconds too, evened out over the last frames
    static inline double game = 0;              // seconds since the start
    static inline double real = 0;
    static inline std::uint32_t frameNumber = 0;

    static std::int64_t Milliseconds();         // of the device, since 1970; within one frame it goes on
    static void SetMilliseconds(std::int64_t (*source)());      // tests bring their own; null gives back the device's
};
