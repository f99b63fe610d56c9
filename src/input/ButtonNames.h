#pragma once
#include <string>

// What the player presses, as it is called on the keyboard or the pad in hand.
namespace ButtonNames {

// A command of the key mapper ("campKey"), or a key itself ("Escape"); and the action that does it on pads, or two held together
// ("Cancel/Back+RightTrigger"). None: "".
std::string Of(const std::string& command, const std::string& padAction);
// Of what texts name in braces: "use"
std::string Of(const std::string& name);
// "Press {use}." becomes "Press F.", or "Press X."
std::string FillIn(std::string text);

} // namespace ButtonNames
