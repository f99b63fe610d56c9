#pragma once
#include "platform/References.h"

// Small helpers for texts, numbers and versions.
namespace GF {

void AddMessage(const std::string& messageToAdd);                   // a new line in the message log

float FixParse(std::string_view toFix);                             // "12.5" and "12,5" alike, wherever they were written

// A save is up to date if each part of its version is at least that of this game, part by part: "1.2.0.0" is not next to "1.1.5.0".
bool ParseVersionNumber(std::string_view versionToCheck);
// Whether the first is the later one or the same. Parts have one digit: "1.7.6.0" counts as 1760.
bool CheckVersionMatch(std::string_view myVersion, std::string_view versionToMatch);

float GetNumberCounter(std::string_view stringToCheckFor);          // the sum of all counters of that name
std::string GenerateDynamicName(const std::string& startString);    // four letters or digits more
std::string FirstCharToUpper(std::string_view input);
std::string FirstLetterToUpperCaseOrConvertNullToEmptyString(std::string_view s);

// Nobody asks for these.
bool TestTime(std::string_view toFix);                              // a date with the month first, or the year
std::string FixTime(const std::string& toFix);                      // puts the month first where the day stood; other texts stay

} // namespace GF
