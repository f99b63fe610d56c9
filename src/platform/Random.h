#pragma once
#include <cstdint>
#include <initializer_list>

// Chance: one stream for the whole game. It starts differently each time, unless seeded.
namespace Random {

// From a up to, not including, b; a when both are equal. Bounds in the wrong order are put in order: bonuses may push one
// past the other.
int Whole(int a, int b);
// From a to b, both ends included.
float Real(float a, float b);

void Seed(std::uint64_t seed);              // also forgets the draws that Next still holds

// For tests: what the next draws give, one by one, whole and real alike; then chance goes on. Every call of Whole and Real
// takes one, whatever its bounds. A value that the asked draw could never give ends the program and says so.
void Next(std::initializer_list<double> draws);
int DrawsLeft();

} // namespace Random

// For what is only seen or heard. It has a stream of its own: the game's numbers are the same with and without it.
namespace Chance {
int Whole(int a, int b);
float Real(float a, float b);
} // namespace Chance
