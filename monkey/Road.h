#pragma once
#include <random>
#include <string>

// Ways to the later parts of the game, which presses alone would take days to reach.
bool IsOnTheWay();                      // free to walk about: not at the title, in a battle, a talk or a window
std::string AnyPlaceOfTheRoad(std::mt19937& dice);
void TravelTo(const std::string& scene);            // with a party as it is by then
std::string AnyWayOut(std::mt19937& dice);          // of this place
void LeaveBy(const std::string& wayOut);            // the party stands before it
bool ReadStone();                                   // some words appear, if the party can be spoken to
std::string AnyMonster(std::mt19937& dice);         // of this place
void Meet(const std::string& monster);              // it comes to the party
