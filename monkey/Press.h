#pragma once
#include <random>
#include <string>

// One thing that a player's hands do. A recorded run has a line for each:
//
//     17 30 button Panels > Settings > Menu > Load
//
// presses that button and lets 30 frames pass. What isn't there is not pressed, so any line may be taken out.
struct Press {
    std::int64_t number = 0;            // chance begins anew with it, whatever was taken out before
    int frames = 0;
    std::string kind, what;
};

Press ChoosePress(std::mt19937& dice);  // something that can be done now
void Make(const Press& press);
