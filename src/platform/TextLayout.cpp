#include "platform/TextLayout.h"
#include "platform/FontFile.h"
#include "platform/NumberText.h"
#include "platform/Unicode.h"
#include <bit>
#include <map>
#include <hb.h>
#include <unicode/ubrk.h>
#include <unicode/uchar.h>

// Lengths that differ by less are the same: boxes are worked out from sizes of texts, and back.
static constexpr float slack = 0.01f;

bool TextLayout::LayOut(std::string_view text, const TextSettings& settings) {
    const auto look = [](const TextSettings& s) { return std::tie(s.font, s.isBold, s.isItalic, s.hasTags, s.language, s.breaksInsideCJK); };
    const bool isShaped = isLaidOut_ && text == text_ && look(settings) == look(settings_);
    if (isShaped && settings == settings_) return true;
    settings_ = settings;
    if (!isShaped) {
        text_ = text;
        font_ = settings.font ? settings.font : Content::Load<Font>("Book");
        ReadText();
        isLaidOut_ = Shape();
    }
    if (!isLaidOut_) return false;
    if (settings.bestFit) FitBest();
    else BreakIntoLines(settings.size);
    Place();
    return true;
}

// ---- Tags

namespace {

enum class TagKind { Bold, Italic, Color, Size };
struct Tag { TagKind kind; bool closes = false; Color color; float size = 0; };

constexpr std::pair<std::string_view, TagKind> tagNames[] = {{"b", TagKind::Bold}, {"i", TagKind::Italic}, {"color", TagKind::Color}, {"size", TagKind::Size}};
constexpr std::size_t longestTag = 40;
constexpr int largestSize = 500;

// "#ff8000", "#ff800080"; what comes after the digits does not count.
std::optional<Color> ReadColor(std::string_view text) {
    if (!text.starts_with('#')) return {};
    text = text.substr(1, std::min(text.find_first_not_of("0123456789abcdefABCDEF", 1), std::size_t(9)) - 1);
    if (text.size() < 6) return {};
    const auto part = [&](std::size_t at) { return float(std::stoi(std::string(text.substr(at, 2)), nullptr, 16)) / 255; };
    return Color{part(0), part(2), part(4), text.size() == 8 ? part(6) : 1};
}

// What stands between the angle brackets; none if it is ordinary text.
std::optional<Tag> ReadTag(std::string_view inside) {
    Tag tag{};
    tag.closes = inside.starts_with('/');
    if (tag.closes) inside.remove_prefix(1);
    const std::size_t equals = std::min(inside.find('='), inside.size());
    const auto known = std::ranges::find_if(tagNames, [&](const auto& name) { return Unicode::AreSame(name.first, inside.substr(0, equals)); });
    if (known == std::end(tagNames)) return {};
    tag.kind = known->second;
    const bool hasValue = equals < inside.size(), needsValue = !tag.closes && (tag.kind == TagKind::Color || tag.kind == TagKind::Size);
    if (hasValue != needsValue) return {};
    if (!needsValue) return tag;
    const std::string_view value = inside.substr(equals + 1);
    if (tag.kind == TagKind::Color) {
        const auto color = ReadColor(value);
        if (!color) return {};
        tag.color = *color;
    } else {
        const auto size = ReadWhole(value);
        if (!size || *size < 1) return {};
        tag.size = float(std::min(*size, largestSize));
    }
    return tag;
}

// Tags that are open. One that closes takes back the last of its kind, also when they are wrongly nested.
struct OpenTags {
    std::vector<Tag> tags;
    void Take(const Tag& tag) {
        if (!tag.closes) { tags.push_back(tag); return; }
        const auto last = std::find_if(tags.rbegin(), tags.rend(), [&](const Tag& open) { return open.kind == tag.kind; });
        if (last != tags.rend()) tags.erase(std::next(last).base());
    }
};

// Every kind of line end is one; other characters without a look are left out.
char32_t Plain(char32_t c) {
    if (c == '\v' || c == '\f' || c == 0x85 || c == 0x2028 || c == 0x2029) return '\n';
    if (c == '\t') return ' ';
    return (c < ' ' && c != '\n') || (c >= 0x7f && c < 0xa0) ? 0 : c;
}

} // namespace

// French writes "1,5". Several points are those of a version: "1.9.0".
static void WriteFrenchDecimals(std::u32string& letters) {
    constexpr std::u32string_view digits = U"0123456789", signs = U"0123456789.";
    for (std::size_t first = 0, end; (first = letters.find_first_of(digits, first)) != letters.npos; first = end) {
        end = std::min(letters.find_first_not_of(signs, first), letters.size());
        const std::size_t last = letters.find_last_of(digits, end - 1), point = letters.find(U'.', first);
        if (point < last && letters.find(U'.', point + 1) > last) letters[point] = ',';
    }
}

static bool IsDigit(char32_t c) { return c >= '0' && c <= '9'; }

// "X2" and "1.5x" mean times.
static void WriteTimes(std::u32string& letters) {
    for (std::size_t i = 0; i < letters.size(); ++i) {
        const char32_t before = i > 0 ? letters[i - 1] : ' ', behind = i + 1 < letters.size() ? letters[i + 1] : ' ';
        const bool isFactor = (letters[i] == 'X' && IsDigit(behind) && before == ' ') || (letters[i] == 'x' && IsDigit(before) && !Unicode::IsLetterOrDigit(behind));
        if (isFactor) letters[i] = U'×';
    }
}

static bool IsKatakana(char32_t c) { return c >= 0x30a0 && c <= 0x30ff; }

// Japanese signs are as wide as letters, and no space follows them. What the game puts together has narrow ones: "値段: 40, 筋力: 3". Takes the
// letter that comes next into account; true if that is a space which the sign before it replaces.
static bool WidenJapaneseSign(std::u32string& letters, char32_t next, bool isLastSpace) {
    constexpr std::u32string_view wide = U"：、。！？）」";
    if (letters.empty()) return false;
    char32_t& sign = letters.back();
    const char32_t before = letters.size() > 1 ? letters[letters.size() - 2] : 0;
    if (sign == ':' && (next == ' ' || before >= 0x3000)) sign = U'：';
    if (sign == ',' && next == ' ') sign = U'、';
    if ((sign == '-' || sign == '\'') && IsKatakana(before) && IsKatakana(next)) sign = U'・';
    return next == ' ' && isLastSpace && wide.find(sign) != wide.npos;
}

void TextLayout::ReadText() {
    letters_.clear();
    bytes_.clear();
    runs_.clear();
    OpenTags open;
    const bool isFrench = Unicode::StartsWith(settings_.language, "fr"), isJapanese = Unicode::StartsWith(settings_.language, "ja");
    const auto endRun = [&] {
        if (LetterCount() == (runs_.empty() ? 0 : runs_.back().end)) return;
        Style style{settings_.isBold, settings_.isItalic, 0, {}};
        for (const Tag& tag : open.tags) {
            if (tag.kind == TagKind::Bold) style.isBold = true;
            if (tag.kind == TagKind::Italic) style.isItalic = true;
            if (tag.kind == TagKind::Size) style.size = tag.size;
            if (tag.kind == TagKind::Color) style.color = tag.color;
        }
        runs_.push_back({LetterCount(), style});
    };
    for (std::size_t at = 0; at < text_.size();) {
        if (text_[at] == '<' && settings_.hasTags) {
            const std::string_view ahead = std::string_view(text_).substr(at + 1, longestTag);
            const std::size_t end = ahead.find('>');
            const auto tag = end == ahead.npos ? std::nullopt : ReadTag(ahead.substr(0, end));
            if (tag) {
                endRun();
                open.Take(*tag);
                at += end + 2;
                continue;
            }
        }
        const int start = int(at);
        if (const char32_t letter = Plain(Unicode::Next(text_, at))) {
            if (isJapanese && WidenJapaneseSign(letters_, letter, at == text_.size() || text_[at] != ' ')) continue;
            letters_ += isFrench && letter == '\'' ? U'’' : letter;          // however it was typed
            bytes_.push_back(start);
        }
    }
    if (isJapanese) WidenJapaneseSign(letters_, 0, false);
    endRun();
    WriteTimes(letters_);
    if (isFrench) WriteFrenchDecimals(letters_);
}

// ---- From letters to glyphs

// Marks and joiners stay with the letter before them, and spaces with their word, whatever other font has them. So do figures and signs,
// which all writings share, if the font of that word has them.
int TextLayout::SourceOf(int letter, const std::vector<Font::Source>& sources, int previous) const {
    const char32_t c = letters_[letter];
    if (previous >= 0 && (c == ' ' || (c >= 0x300 && U_GET_GC_MASK(UChar32(c)) & (U_GC_M_MASK | U_GC_CF_MASK)))) return previous;
    const bool isShared = c < 0x80 && !(U_GET_GC_MASK(UChar32(c)) & U_GC_L_MASK);
    if (previous > 0 && isShared && sources[std::size_t(previous)].file->GlyphOf(c)) return previous;
    for (std::size_t i = 0; i < sources.size(); ++i) if (sources[i].file->GlyphOf(c)) return int(i);
    return 0;
}

// Cuts the text into pieces of one file each. Colours do not cut, or a coloured letter would stand differently.
bool TextLayout::Shape() {
    glyphs_.clear();
    breaksBefore_.clear();
    lines_.assign(1, {});
    preferredHeight_ = 0;
    if (!font_ || font_->Sources(false, false).empty()) return false;
    std::size_t run = 0;
    for (int from = 0, to = 0; from < LetterCount(); from = to) {
        while (runs_[run].end <= from) ++run;
        to = from + 1;
        if (letters_[from] == '\n') {
            glyphs_.push_back({from, int(run), 0, 0, 0, 0, 0});
            continue;
        }
        const Style& style = runs_[run].style;
        std::size_t last = run;
        while (last + 1 < runs_.size() && runs_[last + 1].style.ShapesLike(style)) ++last;
        const auto& sources = font_->Sources(style.isBold, style.isItalic);
        const int source = SourceOf(from, sources, -1);
        while (to < runs_[last].end && letters_[to] != '\n' && SourceOf(to, sources, source) == source) ++to;
        ShapePiece(from, to, int(run), source, *sources[source].file);
    }
    if (Unicode::StartsWith(settings_.language, "fr")) SpaceSigns();
    lefts_.resize(glyphs_.size());
    return true;
}

// "10 000": the last of three digits before others, in a whole number of five or more.
static bool EndsThousands(const std::u32string& letters, std::size_t letter) {
    std::size_t first = letter, end = letter + 1;
    while (first > 0 && IsDigit(letters[first - 1])) --first;
    while (end < letters.size() && IsDigit(letters[end])) ++end;
    const std::size_t behind = end - letter - 1;
    return IsDigit(letters[letter]) && end - first >= 5 && behind > 0 && behind % 3 == 0 && (first == 0 || letters[first - 1] != ',');
}

// French keeps its high signs away from the word before them, also where the game has put that word and the sign together.
void TextLayout::SpaceSigns() {
    constexpr std::u32string_view signs = U":;?!%";
    constexpr float space = 0.22f;
    for (std::size_t i = 1; i < glyphs_.size(); ++i) {
        const std::size_t letter = std::size_t(glyphs_[i].letter);
        if (letter > 0 && EndsThousands(letters_, letter - 1)) glyphs_[i - 1].advance += space;
        const bool endsWord = letter + 1 == letters_.size() || Unicode::IsWhiteSpace(letters_[letter + 1]);          // "12:30" stays as it is
        if (endsWord && signs.find(letters_[letter]) != signs.npos && Unicode::IsLetterOrDigit(letters_[letter - 1])) glyphs_[i - 1].advance += space;
    }
}

void TextLayout::ShapePiece(int from, int to, int run, int source, FontFile& file) {
    static hb_buffer_t* const buffer = hb_buffer_create();
    constexpr auto off = [](const char (&name)[5]) { return hb_feature_t{HB_TAG(name[0], name[1], name[2], name[3]), 0, 0, ~0u}; };
    // Joined letters ("fi") could not have colours and places of their own. The last three place marks upon letters, which
    // takes half of the time and is for nothing where there are none.
    static constexpr hb_feature_t leftOut[] = {off("liga"), off("clig"), off("ccmp"), off("mark"), off("mkmk")};
    const bool hasMarks = std::any_of(letters_.begin() + from, letters_.begin() + to, [](char32_t c) { return c >= 0x300 && Unicode::IsMark(c); });
    hb_buffer_clear_contents(buffer);
    hb_buffer_add_utf32(buffer, reinterpret_cast<const std::uint32_t*>(letters_.data()), LetterCount(), unsigned(from), to - from);
    hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
    hb_buffer_set_language(buffer, hb_language_from_string(settings_.language.c_str(), -1));
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(file.ForShaping(), buffer, leftOut, hasMarks ? 2 : 5);
    unsigned count = 0;
    const hb_glyph_info_t* const glyphs = hb_buffer_get_glyph_infos(buffer, &count);
    const hb_glyph_position_t* const places = hb_buffer_get_glyph_positions(buffer, &count);
    const float unit = 1 / file.UnitsPerSize();
    for (unsigned i = 0; i < count; ++i) {
        const int letter = int(glyphs[i].cluster);
        while (runs_[run].end <= letter) ++run;
        glyphs_.push_back({letter, run, std::uint16_t(glyphs[i].codepoint), std::uint16_t(source),
            float(places[i].x_advance) * unit, float(places[i].x_offset) * unit, float(places[i].y_offset) * unit});
    }
}

// ---- From glyphs to lines

// Where lines may end by the rules of the language. One iterator is kept for each set of rules.
static std::vector<std::size_t> BreaksOf(const std::u32string& letters, const std::string& rules) {
    static auto& known = *new std::map<std::string, UBreakIterator*>;
    std::u16string units;
    for (char32_t c : letters) {
        if (c > 0xffff) units += U16_LEAD(c);
        units += c > 0xffff ? char16_t(U16_TRAIL(c)) : char16_t(c);
    }
    UErrorCode error = U_ZERO_ERROR;
    const auto [breaks, isNew] = known.emplace(rules, nullptr);
    if (isNew) breaks->second = ubrk_open(UBRK_LINE, rules.c_str(), nullptr, 0, &error);
    ubrk_setText(breaks->second, units.data(), std::int32_t(units.size()), &error);
    std::vector<std::size_t> found;
    if (U_FAILURE(error)) return found;
    std::size_t letter = 0;
    int unit = 0;
    for (int at = ubrk_first(breaks->second); at != UBRK_DONE; at = ubrk_next(breaks->second)) {
        while (unit < at) unit += letters[letter++] > 0xffff ? 2 : 1;
        found.push_back(letter);
    }
    return found;
}

// French has a space inside its quotation marks and before its high signs. It belongs to them, so no line ends there.
static bool IsSpaceOfSign(const std::u32string& letters, std::size_t space) {
    constexpr std::u32string_view signs = U"»:;?!%";
    if (letters[space] != ' ') return false;
    return (space > 0 && letters[space - 1] == U'«') || (space + 1 < letters.size() && signs.find(letters[space + 1]) != signs.npos);
}

static bool IsHangul(char32_t c) { return c >= 0xac00 && c <= 0xd7a3; }

// Characters of Chinese and Japanese, their punctuation and full-width forms included.
static bool IsCJK(char32_t c) {
    constexpr std::pair<char32_t, char32_t> blocks[] = {{0x2e80, 0xa4cf}, {0xf900, 0xfaff}, {0xfe30, 0xfe4f}, {0xff00, 0xffef}, {0x20000, 0x3ffff}};
    return std::ranges::any_of(blocks, [c](const auto& block) { return c >= block.first && c <= block.second; });
}

static bool IsHiragana(char32_t c) { return c >= 0x3041 && c <= 0x309f; }

// Japanese lines end between phrases: a word with its ending and particles, which are hiragana. So another one begins behind a sign, or where
// hiragana ends. `isGuessed`: the dictionary sees a word begin here. It is often wrong within hiragana and behind the stems of verbs.
static bool BeginsPhrase(const std::u32string& letters, std::size_t at, bool isGuessed) {
    constexpr std::u32string_view opening = U"「『（“(<―", closing = U"」』）”", particles = U"はがをにでともへの", unfinished = U"きぎしじちびみりえけげせねべめれおごっ";
    constexpr std::u32string_view nouns[] = {U"こと", U"もの", U"とき", U"ところ", U"ため"}, becoming[] = {U"くなる", U"くなり", U"くなっ"};
    constexpr std::u32string_view idioms[] = {U"気に入", U"気にな", U"気にし", U"気にす", U"気をつ", U"手に入", U"手に取", U"目に入", U"身につ", U"役に立", U"間に合"}, verbsInI = U"思言追買使向払狙";
    const auto has = [](std::u32string_view signs, char32_t c) { return signs.find(c) != signs.npos; };
    const auto stands = [&](std::size_t from) { return [&letters, from](std::u32string_view word) { return letters.compare(from, word.size(), word) == 0; }; };
    const char32_t before = letters[at - 1], c = letters[at];
    if (!Unicode::IsLetterOrDigit(before)) return !(has(closing, before) && IsHiragana(c));
    if (!Unicode::IsLetterOrDigit(c)) return has(opening, c);
    if (!IsHiragana(before)) return false;
    if (at > 1 && std::ranges::any_of(idioms, stands(at - 2))) return false;
    if (before == U'い' && at > 1 && has(verbsInI, letters[at - 2])) return false;                 // "思い描く" is one word, "白い丘" are two
    if (!IsHiragana(c)) return isGuessed && !has(unfinished, before) && !(before == U'つ' && c == U'目');
    if (std::ranges::any_of(becoming, stands(at - 1))) return true;
    const bool endsWord = has(particles, before) && at > 1 && Unicode::IsLetterOrDigit(letters[at - 2]);
    return isGuessed && (endsWord || std::ranges::any_of(nouns, stands(at)));
}

void TextLayout::FindBreaks() {
    breaksBefore_.assign(letters_.size() + 1, Break::None);
    // In Japanese the small kana start no line, and phrases stay whole where they can.
    const bool isJapanese = Unicode::StartsWith(settings_.language, "ja");
    const std::string rules = Unicode::StartsWith(settings_.language, "zh") ? "zh" : isJapanese ? "ja@lb=strict" : "en";
    for (std::size_t i : BreaksOf(letters_, rules)) breaksBefore_[i] = isJapanese ? Break::InWord : Break::BetweenWords;
    if (isJapanese) {
        std::vector<bool> guessed(letters_.size() + 1);
        for (std::size_t i : BreaksOf(letters_, rules + ";lw=phrase")) guessed[i] = true;
        for (std::size_t i = 1; i < letters_.size(); ++i)
            if (breaksBefore_[i] == Break::InWord && BeginsPhrase(letters_, i, guessed[i])) breaksBefore_[i] = Break::BetweenWords;
    }
    for (std::size_t i = 1; i < letters_.size(); ++i) {
        if (IsHangul(letters_[i - 1]) && IsHangul(letters_[i])) breaksBefore_[i] = Break::None;     // Korean wraps whole words
        if (IsSpaceOfSign(letters_, i - 1)) breaksBefore_[i] = Break::None;
        if (settings_.breaksInsideCJK && IsCJK(letters_[i - 1]) && IsCJK(letters_[i])) breaksBefore_[i] = Break::BetweenWords;
    }
}

float TextLayout::SizeOf(const Shaped& glyph) const {
    const float own = runs_[glyph.run].style.size;
    return own > 0 ? own : size_;
}

float TextLayout::RightOf(int glyph) const {
    const Shaped& it = glyphs_[glyph];
    return lefts_[glyph] + it.advance * SizeOf(it);
}

bool TextLayout::IsSpace(int glyph) const {
    const char32_t c = letters_[glyphs_[glyph].letter];
    return c == ' ' || c == 0x3000;
}

int TextLayout::EndOfLine(int start, float& width, bool& cutsWord) {
    const int count = int(glyphs_.size());
    const auto startsLetter = [&](int glyph) { return glyphs_[glyph].letter != glyphs_[glyph - 1].letter; };
    int end = start;
    width = 0;
    for (; end < count; ++end) {
        const Shaped& glyph = glyphs_[end];
        lefts_[end] = width;
        if (letters_[glyph.letter] == '\n') return end + 1;
        const float right = width + glyph.advance * SizeOf(glyph);
        if (settings_.wraps && right > settings_.box.x + slack && end > start && startsLetter(end) && !IsSpace(end)) break;
        width = right;
    }
    if (end == count) return end;

    if (breaksBefore_.empty()) FindBreaks();
    const auto lastBreak = [&](Break kind) {
        int at = end;
        while (at > start && !(startsLetter(at) && breaksBefore_[glyphs_[at].letter] >= kind)) --at;
        return at;
    };
    if (const int whole = lastBreak(Break::BetweenWords); whole > start) end = whole;
    else {
        cutsWord = true;
        if (const int inWord = lastBreak(Break::InWord); inWord > start) end = inWord;
    }
    int seen = end;
    while (seen > start && IsSpace(seen - 1)) --seen;
    width = seen > start ? RightOf(seen - 1) : 0;
    return end;
}

// True if everything fits into the box, with its words whole.
bool TextLayout::BreakIntoLines(float size) {
    size_ = size;
    lines_.clear();
    const Font::Reach reach = font_->LineReach();
    const int count = int(glyphs_.size());
    bool cutsWord = false, hasMore = true;
    float top = 0, widest = 0;
    for (int start = 0; hasMore;) {
        Line line;
        line.firstGlyph = start;
        line.endGlyph = EndOfLine(start, line.width, cutsWord);
        float largest = start < count ? 0 : size;
        for (int i = start; i < line.endGlyph; ++i) largest = std::max(largest, SizeOf(glyphs_[i]));
        line.top = top;
        line.foot = top - reach.above * largest;
        line.height = (reach.above + reach.below) * largest;
        preferredHeight_ = line.height - top;
        widest = std::max(widest, line.width);
        // A line end at the end of the text begins one more line.
        hasMore = line.endGlyph < count || (start < count && letters_.back() == '\n');
        start = line.endGlyph;
        top -= line.height * settings_.lineSpacing;
        lines_.push_back(line);
    }
    return !cutsWord && preferredHeight_ <= settings_.box.y + slack && widest <= settings_.box.x + slack;
}

void TextLayout::FitBest() {
    int fitting = std::max(settings_.minSize, 1), tooLarge = std::max(settings_.maxSize, fitting) + 1;
    while (tooLarge - fitting > 1) {
        const int middle = (fitting + tooLarge) / 2;
        (BreakIntoLines(float(middle)) ? fitting : tooLarge) = middle;
    }
    BreakIntoLines(float(fitting));
}

void TextLayout::Place() {
    const auto bottom = [&] { return lines_.back().top - lines_.back().height; };
    if (!settings_.overflows) while (lines_.size() > 1 && -bottom() > settings_.box.y + slack) lines_.pop_back();
    const float down = (settings_.box.y + bottom()) * (1 - settings_.alignment.y);
    std::size_t byte = 0;
    int character = 0;
    for (Line& line : lines_) {
        line.left = (settings_.box.x - line.width) * settings_.alignment.x;
        line.top -= down;
        line.foot -= down;
        line.letter = line.firstGlyph < int(glyphs_.size()) ? glyphs_[line.firstGlyph].letter : LetterCount();
        const std::size_t end = line.letter < LetterCount() ? std::size_t(bytes_[line.letter]) : text_.size();
        character += Unicode::Count(std::string_view(text_).substr(byte, end - byte));
        line.character = character;
        line.byte = int(byte = end);
    }
}

// ---- What came out

float TextLayout::PreferredWidth() const {
    float widest = 0, width = 0;
    for (const Shaped& glyph : glyphs_) {
        width = letters_[glyph.letter] == '\n' ? 0 : width + glyph.advance * SizeOf(glyph);
        widest = std::max(widest, width);
    }
    return widest;
}

Box TextLayout::LetterBox(int letter) const {
    const auto glyphOf = [&](int wanted) {
        return int(std::ranges::lower_bound(glyphs_, wanted, {}, &Shaped::letter) - glyphs_.begin());
    };
    const int first = std::min(glyphOf(letter), lines_.back().endGlyph), end = std::min(glyphOf(letter + 1), lines_.back().endGlyph);
    const auto behind = std::ranges::upper_bound(lines_, first, {}, &Line::firstGlyph);
    const Line& line = behind == lines_.begin() ? *behind : *std::prev(behind);
    float left = line.left;
    if (first < line.endGlyph) left += lefts_[first];
    else if (first > line.firstGlyph) left += RightOf(first - 1);
    const float right = end > first ? line.left + RightOf(end - 1) : left;
    return {{left, line.top - line.height}, {right, line.top}};
}

Color TextLayout::LetterColor(int letter, Color textColor) const {
    const auto run = std::ranges::upper_bound(runs_, letter, {}, &Run::end);
    if (run == runs_.end() || !run->style.color) return textColor;
    return run->style.color->WithAlpha(run->style.color->a * textColor.a);
}

void TextLayout::AddGlyphs(std::vector<Glyph>& glyphs, const Drawing& drawing) const {
    if (!isLaidOut_) return;
    // All outlines first, or a letter's outline would cover its neighbour.
    const int outline = int(Clamp(drawing.outline * drawing.pixelsPerUnit * 64, 0.f, 4095.f));
    if (outline > 0) AddGlyphs(glyphs, drawing, outline);
    AddGlyphs(glyphs, drawing, 0);
}

void TextLayout::AddGlyphs(std::vector<Glyph>& glyphs, const Drawing& drawing, int outline) const {
    const float pixels = drawing.pixelsPerUnit;
    for (const Line& line : lines_) {
        for (int i = line.firstGlyph; i < line.endGlyph && glyphs_[i].letter < drawing.letters; ++i) {
            const Shaped& glyph = glyphs_[i];
            const float size = SizeOf(glyph);
            if (IsSpace(i) || letters_[glyph.letter] == '\n' || size * pixels < 1) continue;
            // Whole pixels upwards keep letters sharp; quarters to the side keep them evenly spaced.
            const float quarters = std::floor((drawing.corner.x + (line.left + lefts_[i] + glyph.right * size) * pixels) * 4 + 0.5f);
            const float x = std::floor(quarters / 4), y = std::floor(drawing.corner.y + (line.foot + glyph.up * size) * pixels + 0.5f);

            const Style& style = runs_[glyph.run].style;
            const Font::Source& source = font_->Sources(style.isBold, style.isItalic)[glyph.source];
            GlyphForm form;
            form.glyph = glyph.glyph;
            form.file = source.file->number;
            form.size = int(std::min(size * pixels * 64, 65535.f));
            form.quarter = int(quarters - x * 4);
            form.isThickened = source.isThickened;
            form.isSlanted = source.isSlanted;
            form.outline = outline;

            const Color color = LetterColor(glyph.letter, drawing.color);
            glyphs.push_back({std::bit_cast<GlyphKey>(form), {x, y}, outline ? drawing.outlineColor.WithAlpha(drawing.outlineColor.a * color.a) : color});
        }
    }
}
