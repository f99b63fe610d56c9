#pragma once
#include <string>
#include <string_view>

// What the party can ask about. People teach such words by using them, and so do books, notes and signs.
namespace Topics {

void Learn(const std::string& word);            // whoever was to be asked about it has been
void LearnAll(std::string_view words);          // joined by "/"
void AskAgain();                                // everybody in the scene looks anew whether there is something to ask

// "fog", "fogs" and "Goblin", "Goblins" are one topic. Gives the form that `wanted` has, else the word itself.
std::string CheckWordForVariants(const std::string& word, std::string_view wanted);

} // namespace Topics
