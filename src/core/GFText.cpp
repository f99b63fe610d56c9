/*
 * Turns texts into numbers, dates and versions and back, and adds lines to the message log.
 * Numbers are read leniently: what cannot be read counts as 0, so bad input gives a low value, not
 * a failure. Dates are stricter: one reader takes the whole text apart or refuses it, and the two
 * date functions only decide which number is the month. Versions are split at their dots and
 * compared in two different ways.
 */
#include "core/GFText.h"
#include "core/Parts.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "lifecycle/Database.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "platform/Random.h"
#include "platform/Unicode.h"
#include "text/MessageQueuer.h"

void GF::AddMessage(const std::string& messageToAdd) {
    const MessageQueuer& log = *Tracker::ST->messageQueuer;
    // The new line starts at the position of the newest one's first child, so the log must already
    // hold a line.
    const Handle<Object> newest = log.messageHolder->Child(log.messageHolder->ChildCount() - 1);
    const Handle<Object> line = log.messageTemplate->object.Copy(newest->Child(0)->Position());
    line->SetParent(log.messageHolder);
    line->SetLocalScale({1, 1, 1});
    line->Get<TextGraphic>()->text = messageToAdd;
    line->SetActive(true);
}

// ---- Numbers

static int Whole(std::string_view digits) { return ReadWhole(digits).value_or(0); }

float GF::FixParse(std::string_view toFix) {
    const std::vector<std::string_view> pieces = Parts(toFix, toFix.find(',') == toFix.npos ? '.' : ',');
    const int whole = Whole(pieces[0]);
    // The number of digits sets the divisor, which keeps leading zeros: "3.07" gives 7 / 100, not
    // 7 / 10.
    double fraction = pieces.size() > 1 ? Whole(pieces[1]) / std::pow(10.0, double(pieces[1].size())) : 0;
    // The text is searched for a minus as well, since the whole part of "-0.5" is 0 and has lost
    // its sign.
    if (whole < 0 || toFix.find('-') != toFix.npos) fraction = -fraction;
    return float(whole + fraction);
}

// ---- Dates

// A date and time as the settings keep them: three numbers, "hh:mm:ss", perhaps "AM" or "PM".
struct DateText {
    // In the order written; callers decide which is the month.
    std::array<int, 3> date{};
    int hour = 0;
    char separator = 0;
    // A view into the text given to `Read`, which must outlive it.
    std::string_view minutesAndMore;                                // ":07:00 PM"
    bool hasHalf = false, hasTwoDigitHour = false;

    static std::optional<DateText> Read(std::string_view text) {
        DateText read;
        std::size_t at = 0;
        // Reads up to four digits from `at` and moves it on; both bounds are included. A fifth
        // digit is left over and makes the next check fail.
        const auto number = [&](int least, int most) -> std::optional<int> {
            int value = 0;
            const std::size_t start = at;
            while (at < text.size() && text[at] >= '0' && text[at] <= '9' && at - start < 4) value = value * 10 + (text[at++] - '0');
            return at == start || value < least || value > most ? std::nullopt : std::optional(value);
        };
        for (int i = 0; i < 3; ++i) {
            const auto part = number(1, 9999);
            if (!part) return {};
            read.date[std::size_t(i)] = *part;
            if (i == 2) break;
            // The second separator must equal the first: "1/2-2020" is refused.
            if (at == text.size() || (i == 0 ? std::string_view("./-").find(text[at]) == std::string_view::npos : text[at] != read.separator)) return {};
            read.separator = text[at++];
        }
        if (at == text.size()) return read;                         // midnight
        if (text[at] != ' ' && text[at] != 'T') return {};
        const std::size_t hourAt = ++at;
        const auto hour = number(0, 23);
        if (!hour) return {};
        read.hour = *hour;
        read.hasTwoDigitHour = at - hourAt == 2;
        read.minutesAndMore = text.substr(at);
        // Minutes are required, seconds may be left out.
        for (int i = 0; i < 2; ++i) {
            if (at == text.size() || text[at] != ':') { if (i == 0) return {}; break; }
            ++at;
            if (!number(0, 59)) return {};
        }
        const std::string_view rest = text.substr(at);
        read.hasHalf = rest == " AM" || rest == " PM";
        if (!rest.empty() && !read.hasHalf) return {};
        if (read.hasHalf && (read.hour < 1 || read.hour > 12)) return {};
        return read;
    }

    static bool IsDay(int month, int day) { return month >= 1 && month <= 12 && day >= 1 && day <= 31; }
};

bool GF::TestTime(std::string_view toFix) {
    const auto read = DateText::Read(toFix);
    if (!read) return false;
    // A first number above 31 can only be a year: "2024-03-15" is tested as month 3, day 15.
    const auto [a, b, c] = read->date;
    return a > 31 ? DateText::IsDay(b, c) : DateText::IsDay(a, b);
}

std::string GF::FixTime(const std::string& toFix) {
    if (TestTime(toFix)) return toFix;
    Log::Line("Could not detect Date/Time");
    const auto read = DateText::Read(toFix);
    // Only a text that fails with the month first gets here, so "3/4/2024" stays as it is, while
    // "15.3.2024" becomes "03/15/2024 00:00:00".
    if (!read || !DateText::IsDay(read->date[1], read->date[0])) return toFix;
    const auto two = [](int number) { return (number < 10 ? "0" : "") + std::to_string(number); };
    // A single digit stays single only before AM or PM: "7:05 PM" is kept, "7:05" becomes "07:05".
    const std::string hour = read->hasHalf && !read->hasTwoDigitHour ? std::to_string(read->hour) : two(read->hour);
    const std::string time = read->minutesAndMore.empty() ? "00:00:00" : hour + std::string(read->minutesAndMore);
    return two(read->date[1]) + "/" + two(read->date[0]) + "/" + std::to_string(read->date[2]) + " " + time;
}

// ---- Versions

bool GF::ParseVersionNumber(std::string_view versionToCheck) {
    if (versionToCheck.empty()) return false;
    const std::vector<std::string_view> game = Parts(Saved().currentVersion, '.');
    std::vector<std::string_view> save = Parts(versionToCheck, '.');
    if (save.size() < game.size()) save.push_back("0");
    bool isUpToDate = true;
    for (std::size_t i = 0; i < std::min(save.size(), game.size()); ++i) isUpToDate &= Whole(save[i]) >= Whole(game[i]);
    Log::Line("[[[[[[[[[[[[[ Up To Date: ", isUpToDate, " ]]]]]]]]]]]]]]]]]]]]]]]]]");
    return isUpToDate;
}

bool GF::CheckVersionMatch(std::string_view myVersion, std::string_view versionToMatch) {
    if (myVersion.empty() || versionToMatch.empty()) return false;
    const std::vector<std::string_view> mine = Parts(myVersion, '.');
    std::vector<std::string_view> wanted = Parts(versionToMatch, '.');
    if (wanted.size() < mine.size()) wanted.push_back("0");
    std::string a, b;
    for (std::size_t i = 0; i < mine.size(); ++i) {
        a += mine[i];
        if (i < wanted.size()) b += wanted[i];
    }
    return Whole(a) >= Whole(b);
}

// ---- Counters and names

float GF::GetNumberCounter(std::string_view stringToCheckFor) {
    int sum = 0;
    for (const std::string& counter : Progress().numberCounters) {
        const std::size_t slash = counter.find('/');
        // Entries read "name/number". "gold/2" and "gold/3" add up to 5; entries without a slash
        // are passed over.
        if (slash != counter.npos && std::string_view(counter).substr(0, slash) == stringToCheckFor) sum += Whole(std::string_view(counter).substr(slash + 1));
    }
    return float(sum);
}

std::string GF::GenerateDynamicName(const std::string& startString) {
    static constexpr std::string_view glyphs = "abcdefghijklmnopqrstuvwxyz0123456789";
    std::string name = startString;
    // 36 signs in four places give 1,679,616 endings; names already in use are not consulted, so a
    // repeat is possible.
    for (int i = 0; i < 4; ++i) name += glyphs[std::size_t(Random::Whole(0, int(glyphs.size())))];
    return name;
}

std::string GF::FirstCharToUpper(std::string_view input) {
    std::size_t rest = 0;
    std::string text;
    // `Next` moves `rest` past the whole first character, which may take several bytes in UTF-8.
    Unicode::Append(text, Unicode::ToUpper(Unicode::Next(input, rest)));
    return text.append(input.substr(rest));
}

std::string GF::FirstLetterToUpperCaseOrConvertNullToEmptyString(std::string_view s) { return s.empty() ? "" : FirstCharToUpper(s); }
