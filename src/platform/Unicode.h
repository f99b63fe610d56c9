#pragma once
#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

// Characters and texts of every script, the same on every device, whatever its language. Texts are UTF-8; broken bytes in
// them read as the character U+FFFD, one for each broken piece, and harm nothing.
namespace Unicode {

// ---- Walking

// The character at the byte `at`, which moves on behind it. Not for the end of the text.
char32_t Next(std::string_view text, std::size_t& at);
int Count(std::string_view text);                                           // how many characters
std::size_t ByteOf(std::string_view text, int character);                   // where that one begins; past the last: the text's end
std::u32string Characters(std::string_view text);
void Append(std::string& text, char32_t character);
std::string Text(std::u32string_view characters);

// ---- Characters

bool IsLetterOrDigit(char32_t);
bool IsWhiteSpace(char32_t);
bool IsUpper(char32_t);
bool IsMark(char32_t);                                                      // stands on, beside or around the letter before it
char32_t ToUpper(char32_t);
char32_t ToLower(char32_t);

// ---- Texts

std::string ToUpper(std::string_view text);                                 // may change the length: "ß" gives "SS"
std::string ToLower(std::string_view text);
std::string Compatible(std::string_view text);                              // full-width and other forms become plain ones (NFKC)
std::string_view Trimmed(std::string_view text);                            // without white space at both ends

// ---- Without regard to case, character by character

int Compare(std::string_view a, std::string_view b);                        // below, equal to or above 0
inline bool AreSame(std::string_view a, std::string_view b) { return Compare(a, b) == 0; }
bool StartsWith(std::string_view text, std::string_view start);

// In bytes of the searched text. What was found may be longer or shorter there than in `wanted`.
struct Place {
    std::size_t start = 0, end = 0;
    bool operator==(const Place&) const = default;
};
std::optional<Place> Find(std::string_view text, std::string_view wanted, std::size_t from = 0);

} // namespace Unicode
