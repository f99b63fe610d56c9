#pragma once
#include <string>
#include <vector>

// What players take for granted. The first promise that no longer holds ends the run.
struct Broken { std::string promise, how; };

void StartGame();                       // as the program does
void Pass(int frames);                  // the game goes on; throws Broken
void Rest();                            // nothing is open any more: asks what must hold then

// Errors that are known already end no run: texts as they stand in the log, without their numbers.
inline std::vector<std::string> knownErrors;
std::string WithoutNumbers(std::string text);
