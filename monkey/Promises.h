#pragma once
#include <string>
#include <vector>

// What players take for granted. The first promise that no longer holds ends the run.
struct Broken {
    std::string promise, how;
    std::string Name() const;           // the same for each time that the same thing happens
};

void StartGame();                       // as the program does
void Pass(int frames);                  // the game goes on; throws Broken
void Rest();                            // nothing is open any more: asks what must hold then

inline std::string lastPresses;         // of the last two, what they were and what about: some things end with the second

// What was told already, by its name. It ends no run unless there is no playing on.
inline std::vector<std::string> knownFaults;
