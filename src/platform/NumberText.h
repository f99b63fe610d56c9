#pragma once
#include <concepts>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

// Numbers as texts and back, the same on every device: the mark is ".".

// Whole values without a decimal part, others with at most so many significant digits: "5", "2.5", "0.3333333".
std::string NumberText(float value, int digits = 7);
std::string NumberText(double value, int digits = 15);
template <std::integral Whole> std::string NumberText(Whole value) { return std::to_string(value); }

// In a given form: "0.00" (as many decimals, and at least as many digits before them: "00" gives "07"), "F1" (one decimal),
// "N0" (none, thousands parted by ","). Halves go to the even digit. None for any other form.
std::optional<std::string> FormattedNumber(double value, std::string_view form);

// The whole text must be the number, white space around it aside; none if it is not, or if the number is too large.
// Decimals may follow "." or ",".
std::optional<int> ReadWhole(std::string_view text);
std::optional<float> ReadFloat(std::string_view text);
std::optional<double> ReadDouble(std::string_view text);

// ---- Composed texts

// A text or a number to be put into a pattern.
class Insert {
public:
    Insert(std::string text) : text_(std::move(text)) {}
    Insert(std::string_view text) : text_(text) {}
    Insert(const char* text) : text_(text) {}
    template <class Number> requires std::is_arithmetic_v<Number> Insert(Number number) : text_(NumberText(number)), number_(double(number)) {}

    const std::string& Text() const { return text_; }
    std::optional<std::string> Text(std::string_view form) const;       // texts have no form and stay as they are
private:
    std::string text_;
    std::optional<double> number_;
};

struct Composed {
    std::string text;
    std::string mistake;                // why the pattern does not work; then there is no text
    explicit operator bool() const { return mistake.empty(); }
};

// "{0}" stands for the first insert, "{1,8}" for the second with spaces before it up to 8 characters, "{1,-8}" with spaces
// behind it, "{1:0.00}" or "{1,-8:0.00}" for a number in that form; "{{" and "}}" are single braces. "{1:day|days}" is the word
// that goes with the number, by the rules of the selected language.
//
//     Compose("{0} gained {1:N0} gold in {2} {2:day|days}", {hero.name, 1250, 3})
Composed Compose(std::string_view pattern, const std::vector<Insert>& inserts);
