#include "text/CJKLegacyTextWrapper.h"
#include "platform/Label.h"
#include "platform/Unicode.h"

static constexpr std::u32string_view forbiddenLineStart = U"。，、！？；：）」』】》%％.,!?;:)]}”’\"";

static bool IsClosing(char32_t c) { return forbiddenLineStart.find(c) != forbiddenLineStart.npos; }
static bool IsPercent(char32_t c) { return c == '%' || c == U'％'; }
static bool IsInNumber(char32_t c) { return (c >= '0' && c <= '9') || (c >= U'０' && c <= U'９') || c == '.' || c == ','; }

namespace {

// What the player sees of a text with tags, and where in it each letter stands.
struct Visible {
    std::u32string letters;
    std::vector<std::size_t> bytes;

    explicit Visible(const std::string& text) {
        bool isTag = false;
        for (std::size_t at = 0; at < text.size();) {
            const std::size_t start = at;
            const char32_t letter = Unicode::Next(text, at);
            if (letter == '<') isTag = true;
            else if (isTag) isTag = letter != '>';
            else { letters += letter; bytes.push_back(start); }
        }
    }
};

} // namespace

// The letter that moves down with the closing sign: one that may begin a line, or a whole number before a percent sign. None
// if it already begins the line above.
static std::optional<int> LetterBefore(const std::u32string& letters, int sign, int lineAbove) {
    bool hasPercent = IsPercent(letters[sign]);
    int letter = sign - 1;
    for (; letter > lineAbove && (Unicode::IsWhiteSpace(letters[letter]) || IsClosing(letters[letter])); --letter) hasPercent |= IsPercent(letters[letter]);
    if (hasPercent) while (letter > lineAbove && IsInNumber(letters[letter - 1])) --letter;
    return letter > lineAbove ? std::optional(letter) : std::nullopt;
}

// Where a space mends the first line that begins with a closing sign.
static std::optional<std::size_t> PlaceForSpace(const std::string& text, TextSettings settings) {
    const Visible visible(text);
    settings.hasTags = false;
    TextLayout layout;
    if (!layout.LayOut(Unicode::Text(visible.letters), settings)) return {};
    const std::vector<TextLayout::Line>& lines = layout.Lines();
    for (std::size_t i = 1; i < lines.size(); ++i) {
        const int first = lines[i].letter;
        if (first >= int(visible.letters.size()) || !IsClosing(visible.letters[first])) continue;
        if (visible.letters[first - 1] == '\n') continue;           // the text itself begins a line here
        if (const auto letter = LetterBefore(visible.letters, first, lines[i - 1].letter)) return visible.bytes[*letter];
    }
    return {};
}

bool CJKLegacyTextWrapper::IsNeededFor(std::string_view localeCode) { return localeCode.starts_with("zh") || localeCode.starts_with("ja"); }

bool CJKLegacyTextWrapper::FixLineStartPunctuation(std::string& text, const TextSettings& settings, int maxPasses) {
    bool hasChanged = false;
    for (int pass = 0; pass < maxPasses; ++pass) {
        const auto place = PlaceForSpace(text, settings);
        if (!place) break;
        text.insert(*place, 1, ' ');
        hasChanged = true;
    }
    return hasChanged;
}

bool CJKLegacyTextWrapper::FixLineStartPunctuation(const Handle<TextGraphic>& uiText, int maxPasses) {
    if (!uiText || uiText->text.empty()) return false;
    const Element* element = Element::Of(uiText->object);
    return FixLineStartPunctuation(uiText->text, uiText->SettingsFor(element ? element->Size() : Vec2{}), maxPasses);
}
