/*
 * Writes numbers as text, reads them back, and fills patterns with them. It builds on to_chars and
 * from_chars, which take no notice of the system's locale; only the choice between singular and
 * plural asks for the selected language. Compose cuts a pattern at its braces, has ReadPlaceholder
 * take each placeholder apart, and gets the piece from Insert::Text, which may call
 * FormattedNumber. The first mistake ends the work, and no partial text is returned.
 */
#include "platform/NumberText.h"
#include "platform/Locales.h"
#include "platform/Unicode.h"
#include <charconv>
#include <cmath>

// ---- Writing

// Enough for every double in full.
static constexpr int room = 360;

template <class Number> static std::string Fixed(Number value, int decimals) {
    char text[room];
    // The room has to hold a sign, up to 309 digits, the point and the decimals. FormattedNumber
    // limits the length of its forms, which keeps it within that.
    std::string fixed(text, std::to_chars(text, text + room, value, std::chars_format::fixed, decimals).ptr);
    // Rounding can leave a minus before nothing but zeros: -0.004 with two decimals would read
    // "-0.00".
    const bool isZero = fixed.find_first_not_of("-0.") == fixed.npos;
    return isZero && fixed[0] == '-' ? fixed.substr(1) : fixed;
}

template <class Number> static std::string General(Number value, int digits) {
    if (!std::isfinite(value)) return std::isnan(value) ? "NaN" : value < 0 ? "-Infinity" : "Infinity";
    // Whole values are not cut to the significant digits: 16777216 stays as it is with 7 digits.
    if (value == std::trunc(value) && std::abs(value) < Number(1e15)) return Fixed(value, 0);
    char text[room];
    std::string general(text, std::to_chars(text, text + room, value, std::chars_format::general, digits).ptr);
    const Number size = std::abs(value);
    // An exponent is kept only for sizes below 1e-15 or from 1e15 on. Others are written out:
    // 0.00002 with 7 digits needs 7 - 1 + 5 = 11 decimals, and then loses its trailing zeros.
    if (general.find('e') == general.npos || size < Number(1e-15) || size >= Number(1e15)) return general;
    // Players should not meet "1e-05".
    std::string plain = Fixed(value, std::max(0, digits - 1 - int(std::floor(std::log10(size)))));
    if (plain.find('.') != plain.npos) plain.resize(plain.find_last_not_of('0') + 1);
    return plain;
}

std::string NumberText(float value, int digits) { return General(value, digits); }
std::string NumberText(double value, int digits) { return General(value, digits); }

static std::string WithThousandsParted(std::string number) {
    const std::size_t sign = number[0] == '-', mark = std::min(number.find('.'), number.size());
    // Goes from the point to the left, so an inserted comma does not shift the places still to
    // come: 1234567.5 gets one at 4, then one at 1, and becomes "1,234,567.5".
    for (std::size_t at = mark; at > sign + 3;) number.insert(at -= 3, ",");
    return number;
}

std::optional<std::string> FormattedNumber(double value, std::string_view form) {
    if (!std::isfinite(value)) return NumberText(value);
    if (form.starts_with('F') || form.starts_with('N')) {
        // "F" alone means two decimals. An unreadable count becomes -1 and is refused below.
        const auto decimals = form.size() == 1 ? 2 : ReadWhole(form.substr(1)).value_or(-1);
        if (decimals < 0 || decimals > 15) return {};
        return form[0] == 'F' ? Fixed(value, decimals) : WithThousandsParted(Fixed(value, decimals));
    }
    const std::size_t mark = std::min(form.find('.'), form.size());
    const std::string_view decimals = form.substr(std::min(mark + 1, form.size()));
    // Only zeros may stand on either side of the point, with at least one before it, so ".00" and
    // "0.#" are refused.
    const bool isKnown = mark > 0 && form.size() <= 30 && form.find_first_not_of('0') >= mark && decimals.find_first_not_of('0') == form.npos;
    if (!isKnown) return {};
    std::string text = Fixed(value, int(decimals.size()));
    const std::size_t sign = text[0] == '-', digits = std::min(text.find('.'), text.size()) - sign;
    // Zeros go in behind the sign: with "00", -7 becomes "-07".
    if (digits < mark) text.insert(sign, mark - digits, '0');
    return text;
}

// ---- Reading

template <class Number, class... Form> static std::optional<Number> Read(std::string_view text, Form... form) {
    text = Unicode::Trimmed(text);
    // from_chars accepts no plus, so one is taken off; "+-5" keeps its plus and fails.
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    Number number;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number, form...);
    // Stopping early is a failure too: "12a" gives none, and so does a number out of range.
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

template <class Number> static std::optional<Number> ReadReal(std::string_view text) {
    std::string withPoint(text);
    if (const std::size_t comma = withPoint.find(','); comma != withPoint.npos) {
        if (withPoint.find('.') != withPoint.npos) return {};           // "1,250.5" could mean two things elsewhere
        // Only the first comma is changed, so reading "1,2,3" stops at the second and fails.
        withPoint[comma] = '.';
    }
    const auto number = Read<Number>(withPoint, std::chars_format::general);
    return number && std::isfinite(*number) ? number : std::nullopt;    // "nan" and "inf" are no numbers to reckon with
}

std::optional<int> ReadWhole(std::string_view text) { return Read<int>(text); }
std::optional<float> ReadFloat(std::string_view text) { return ReadReal<float>(text); }
std::optional<double> ReadDouble(std::string_view text) { return ReadReal<double>(text); }

// ---- Composed texts

// French has its plural from two on: "0 jour", "1,5 jour".
static bool IsSingular(double number) {
    // Outside French only exactly 1 is singular, so 0, 1.5 and -1 take the plural.
    return Locales::Selected().code.starts_with("fr") ? std::abs(number) < 2 : number == 1;
}

std::optional<std::string> Insert::Text(std::string_view form) const {
    if (const std::size_t bar = form.find('|'); bar != form.npos) {
        // A text that reads as a number also chooses the word; one that does not gets the part
        // behind the bar.
        const std::optional<double> number = number_ ? number_ : ReadDouble(text_);
        return std::string(number && IsSingular(*number) ? form.substr(0, bar) : form.substr(bar + 1));
    }
    return number_ && !form.empty() ? FormattedNumber(*number_, form) : text_;
}

namespace {

// What stands between two braces: "1,-8:0.00".
struct Placeholder {
    int number = 0, width = 0;
    std::string_view form;
};

// Wider ones are mistakes in a table, and would only eat memory.
constexpr int widest = 1000;

std::optional<Placeholder> ReadPlaceholder(std::string_view inside) {
    Placeholder placeholder;
    // The form is split off first, so that a comma within it is not taken for the start of a
    // width.
    if (const std::size_t colon = inside.find(':'); colon != inside.npos) {
        placeholder.form = inside.substr(colon + 1);
        inside = inside.substr(0, colon);
    }
    const std::size_t comma = std::min(inside.find(','), inside.size());
    const auto number = ReadWhole(inside.substr(0, comma));
    const auto width = comma < inside.size() ? ReadWhole(inside.substr(comma + 1)) : 0;
    // A width that is missing counts as 0, but one that cannot be read spoils the placeholder.
    if (!number || *number < 0 || !width || std::abs(*width) > widest) return {};
    placeholder.number = *number;
    placeholder.width = *width;
    return placeholder;
}

} // namespace

static void AppendAligned(std::string& text, const std::string& piece, int width) {
    // Width -8 with a piece of 5 characters puts 3 spaces behind it. A piece longer than the width
    // is not cut.
    const int missing = std::abs(width) - (width ? Unicode::Count(piece) : 0);
    const std::string spaces(std::size_t(std::max(missing, 0)), ' ');
    text += width > 0 ? spaces + piece : piece + spaces;
}

Composed Compose(std::string_view pattern, const std::vector<Insert>& inserts) {
    std::string text;
    while (!pattern.empty()) {
        const std::size_t brace = std::min(pattern.find_first_of("{}"), pattern.size());
        text += pattern.substr(0, brace);
        pattern.remove_prefix(brace);
        if (pattern.empty()) break;
        // Doubled braces are looked for before placeholders, so "{{0}}" gives "{0}" and asks for
        // no insert.
        if (pattern.size() > 1 && pattern[1] == pattern[0]) {
            text += pattern[0];
            pattern.remove_prefix(2);
            continue;
        }
        const std::size_t end = pattern.find('}');
        // An end of 0 means that a closing brace came first.
        if (end == 0 || end == pattern.npos) return {{}, "a brace stands alone: " + std::string(pattern)};
        const std::string whole(pattern.substr(0, end + 1));
        const auto placeholder = ReadPlaceholder(pattern.substr(1, end - 1));
        if (!placeholder) return {{}, whole + " is no placeholder"};
        if (placeholder->number >= int(inserts.size())) return {{}, whole + " has no argument"};
        const auto piece = inserts[std::size_t(placeholder->number)].Text(placeholder->form);
        if (!piece) return {{}, whole + " asks for an unknown number format"};
        AppendAligned(text, *piece, placeholder->width);
        // Only the pattern is searched further, so braces inside an inserted text stay as they
        // are.
        pattern.remove_prefix(end + 1);
    }
    return {std::move(text), {}};
}
