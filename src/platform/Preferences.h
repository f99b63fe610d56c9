#pragma once
#include <string>
#include <string_view>

// What the game remembers outside saved games: settings, key bindings, when each slot was last saved. Each key holds a
// whole number, a float or a text. They are kept in preferences.json in the player's folder, which may be edited by hand;
// a broken file is put aside as preferences.broken.json, and the game starts with the defaults.
namespace Preferences {

bool Has(std::string_view key);             // also true for an empty text

// The default stands for a missing key, and for a text where a number is asked or the other way round.
int GetInt(std::string_view key, int otherwise = 0);
float GetFloat(std::string_view key, float otherwise = 0);
std::string GetText(std::string_view key, std::string_view otherwise = "");

void SetInt(std::string_view key, int value);
void SetFloat(std::string_view key, float value);
void SetText(std::string_view key, std::string_view value);
void Delete(std::string_view key);

// Writes what has changed. Also done when the game ends. False, with a warning in the log: the file could not be written,
// and the changes wait for the next time.
bool Flush();
void FlushLater();                          // the same while the game goes on

// Drops unwritten changes; the next use reads the file of the present data folder anew.
void Forget();

} // namespace Preferences
