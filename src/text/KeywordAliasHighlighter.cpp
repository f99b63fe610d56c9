/*
 * Finds the words of a dialogue line that stand for topics and wraps them in colour tags. FormsOf
 * gathers the ways to write each topic, FindAll looks for them in an upper-case copy of the line,
 * WithoutOverlaps settles conflicts, and Highlight cuts the original line at the chosen places.
 * Positions count characters, not bytes, and hold for both copies because Upper replaces
 * characters one for one. Occurrences point to forms and forms to the caller's topics, so both
 * lists must stay unmoved until the line is built.
 */
#include "text/KeywordAliasHighlighter.h"
#include "platform/Unicode.h"
#include <algorithm>

namespace {

constexpr std::string_view openingColor = "<color=#934141>", closingColor = "</color>";

// One way to write a topic.
struct Form {
    // Points into the caller's list of topics and is not owned.
    const std::string* topic;
    std::u32string text;                    // in upper case, as the line is searched
    bool isAlias;
    int order;                              // of the topic
};

// Start and length count characters of the line; End is one past the last.
struct Occurrence {
    int start, length;
    const Form* form;
    int End() const { return start + length; }
};

// Converts each character by itself, so the length stays the same. A conversion that could
// lengthen the text would shift the positions used to cut the original line.
std::u32string Upper(std::string_view text) {
    std::u32string letters = Unicode::Characters(text);
    for (char32_t& c : letters) c = Unicode::ToUpper(c);
    return letters;
}

bool IsBlank(std::string_view text) { return Unicode::Trimmed(text).empty(); }

// Chinese, Japanese and Korean words stand without spaces between them.
bool HasSpacelessWords(std::string_view code) { return Unicode::StartsWith(code, "zh") || Unicode::StartsWith(code, "ja") || Unicode::StartsWith(code, "ko"); }

void AddForm(std::vector<Form>& forms, const std::string& topic, std::string_view text, bool isAlias, int order) {
    if (IsBlank(text)) return;
    Form form{&topic, Upper(text), isAlias, order};
    // Within one topic the same text is kept once, and as the translated word is added first, an
    // equal alias does not replace it. Different topics may share a text; then both can be found.
    for (const Form& known : forms) if (known.order == order && known.text == form.text) return;
    forms.push_back(std::move(form));
}

std::vector<Form> FormsOf(const std::vector<std::string>& topics, const KeywordAliasHighlighter::Translate& keyword, const KeywordAliasHighlighter::Translate& aliases) {
    std::vector<Form> forms;
    for (int order = 0; order < int(topics.size()); ++order) {
        const std::string& topic = topics[order];
        if (IsBlank(topic) || Unicode::AreSame(topic, "greet")) continue;
        AddForm(forms, topic, keyword(topic), false, order);
        const std::string all = aliases(topic);
        // An empty piece, as in "a||b" or an empty list, is dropped by AddForm. For "sword|blade"
        // the pieces are 0 to 5 and 6 to 11; then at becomes 12, past the size of 11, and the loop
        // ends.
        for (std::size_t at = 0; at <= all.size();) {
            const std::size_t end = std::min(all.find('|', at), all.size());
            AddForm(forms, topic, Unicode::Trimmed(std::string_view(all).substr(at, end - at)), true, order);
            at = end + 1;
        }
    }
    return forms;
}

// Which letters of a line are free, belong to a tag, or are coloured already.
enum class Place : char { Free, Tag, Colored };
// Expects the line in upper case, since the tag names are compared that way.
std::vector<Place> PlacesOf(const std::u32string& upper) {
    std::vector<Place> places(upper.size(), Place::Free);
    int depth = 0;
    for (std::size_t i = 0; i < upper.size(); ++i) {
        // A "<" that no ">" follows is ordinary text, not a tag.
        const std::size_t end = upper[i] == '<' ? upper.find('>', i) : upper.npos;
        if (end == upper.npos) {
            if (depth > 0) places[i] = Place::Colored;
            continue;
        }
        const std::string inside = Unicode::Text(std::u32string_view(upper).substr(i + 1, end - i - 1));
        const std::string_view tag = Unicode::Trimmed(inside);
        // Colour tags may be nested, so a depth is counted. A closing tag too many leaves it at 0
        // and cannot upset what follows. Other tags are marked as tags but do not change the
        // depth.
        if (tag.starts_with("/COLOR")) depth = std::max(depth - 1, 0);
        else if (tag.starts_with("COLOR=") || tag == "COLOR") ++depth;
        std::fill(places.begin() + i, places.begin() + end + 1, Place::Tag);
        i = end;
    }
    return places;
}

// Marks count as part of a word, so a word does not end between a letter and its combining accent.
bool IsWordCharacter(char32_t c) { return Unicode::IsLetterOrDigit(c) || c == '_' || Unicode::IsMark(c); }

// Keeps "axe" from being found in "taxes". The start and the end of the line count as boundaries.
bool HasWordBoundaries(const std::u32string& text, std::size_t start, std::size_t end) {
    return (start == 0 || !IsWordCharacter(text[start - 1])) && (end == text.size() || !IsWordCharacter(text[end]));
}

// Those that may be coloured. Topics that the line itself has coloured are found too.
std::vector<Occurrence> FindAll(const std::u32string& upper, const std::vector<Form>& forms, bool insideWords, std::set<std::string>& found) {
    const std::vector<Place> places = PlacesOf(upper);
    std::vector<Occurrence> all;
    for (const Form& form : forms) {
        // Goes on one character after the last start, not after its end, so occurrences that
        // overlap each other are seen too; WithoutOverlaps chooses among them.
        for (std::size_t start = upper.find(form.text); start != upper.npos; start = upper.find(form.text, start + 1)) {
            const std::size_t end = start + form.text.size();
            if (!insideWords && !HasWordBoundaries(upper, start, end)) continue;
            const auto areAll = [&](Place place) { return std::size_t(std::count(places.begin() + start, places.begin() + end, place)) == end - start; };
            // An occurrence must be free throughout to be coloured. One that is wholly coloured
            // only reports its topic, and one that is partly coloured or touches a tag does
            // neither.
            const bool isFree = areAll(Place::Free);
            if (isFree) all.push_back({int(start), int(form.text.size()), &form});
            // This happens before overlaps are settled, so a topic counts as found even if a
            // longer word takes its place in the line.
            if (isFree || areAll(Place::Colored)) found.insert(*form.topic);
        }
    }
    return all;
}

// The longest first, then the translated word before its aliases. In the order of the line.
std::vector<Occurrence> WithoutOverlaps(std::vector<Occurrence> all, std::size_t letters) {
    // Length is negated to put the longest first. Topic order and position settle the remaining
    // ties, which makes the result the same each time.
    const auto rank = [](const Occurrence& o) { return std::tuple(-o.length, o.form->isAlias, o.form->order, o.start); };
    std::sort(all.begin(), all.end(), [&](const Occurrence& a, const Occurrence& b) { return rank(a) < rank(b); });
    std::vector<bool> isTaken(letters);
    // Each occurrence that is kept claims its letters, and later ones that touch them are dropped.
    // This relies on the sorting above: "fire sword" with 10 letters claims its place before
    // "sword" with 5 is looked at.
    std::erase_if(all, [&](const Occurrence& o) {
        const auto start = isTaken.begin() + o.start, end = isTaken.begin() + o.End();
        if (std::find(start, end, true) != end) return true;
        std::fill(start, end, true);
        return false;
    });
    // Highlight copies the line from left to right and needs the occurrences in that order.
    std::sort(all.begin(), all.end(), [](const Occurrence& a, const Occurrence& b) { return a.start < b.start; });
    return all;
}

} // namespace

std::string KeywordAliasHighlighter::Highlight(const std::string& formattedDialogue, const std::vector<std::string>& englishTopics, const Translate& getLocalizedKeyword,
                                               const Translate& getLocalizedAliases, std::string_view localeCode, std::set<std::string>& foundEnglishTopics) {
    // Without both lookups the line is returned as it is, and foundEnglishTopics is not touched.
    if (!getLocalizedKeyword || !getLocalizedAliases) return formattedDialogue;
    const std::vector<Form> forms = FormsOf(englishTopics, getLocalizedKeyword, getLocalizedAliases);
    const std::u32string letters = Unicode::Characters(formattedDialogue);
    const std::vector<Occurrence> chosen = WithoutOverlaps(FindAll(Upper(formattedDialogue), forms, HasSpacelessWords(localeCode), foundEnglishTopics), letters.size());
    // Topics may have been found even so, in parts that the line colours itself.
    if (chosen.empty()) return formattedDialogue;

    std::string line;
    const auto add = [&](int from, int to) { line += Unicode::Text(std::u32string_view(letters).substr(from, to - from)); };
    int done = 0;
    // Copies the text before each occurrence, then the occurrence between the tags. In "the sword"
    // it is 4 to 9: 0 to 4 goes in plain, 4 to 9 coloured, and done becomes 9. The text comes from
    // letters, so the original case is kept.
    for (const Occurrence& o : chosen) {
        add(done, o.start);
        line += openingColor;
        add(o.start, o.End());
        line += closingColor;
        done = o.End();
    }
    add(done, int(letters.size()));
    return line;
}
