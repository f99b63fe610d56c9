/*
 * Sends each line to the terminal and to the listeners, and turns numbers and points into text.
 * Listeners and Write share the ears, so an ear outlives its listener while a line is still going
 * round. A collector is a listener that also silences the terminal by raising a count, which lets
 * several live at once.
 */
#include "platform/Log.h"
#include "platform/Values.h"
#include <algorithm>
#include <charconv>
#include <cstdio>
#include <cstdlib>

struct Log::Listener::Ear {
    std::function<void(Level, const std::string&)> hear;
    // Set while hear runs, so a line that the listener writes itself does not come back to it.
    bool isBusy = false;
};

namespace {
struct State {
    std::vector<std::shared_ptr<Log::Listener::Ear>> ears;
    // The environment is read once, at the first use of the log; ShowLines overrules it
    // afterwards.
    bool showsLines = std::getenv("TESSARINE_LOG") != nullptr;
    int collectors = 0;
};
}

// Lives on while other things of the program end, for they may have something to say.
static State& It() {
    static State& state = *new State;
    return state;
}

bool Log::AreLinesHeard() { return It().showsLines || !It().ears.empty(); }
void Log::ShowLines(bool onTerminal) { It().showsLines = onTerminal; }

static void Print(Log::Level level, const std::string& text) {
    const char* mark = level == Log::Level::Error ? "error: " : level == Log::Level::Warning ? "warning: " : "";
    std::fprintf(stderr, "%s%s\n", mark, text.c_str());
}

void Log::Write(Level level, const std::string& text) {
    if (It().collectors == 0 && (level != Level::Line || It().showsLines)) Print(level, text);
    // Listeners may come and go while this line goes round.
    const auto ears = It().ears;
    // This goes through a copy, as adding or removing an ear would upset a walk through the list
    // itself.
    for (const auto& ear : ears) {
        if (ear->isBusy || !ear->hear) continue;
        ear->isBusy = true;
        // Whoever reports a failure must not fail over a listener.
        try { ear->hear(level, text); } catch (const std::exception& e) { Print(Level::Error, std::string("a listener to the log failed: ") + e.what()); }
        ear->isBusy = false;
    }
}

Log::Listener::Listener(std::function<void(Level, const std::string&)> hear) : ear_(std::make_shared<Ear>(std::move(hear))) { It().ears.push_back(ear_); }

Log::Listener::~Listener() {
    std::erase(It().ears, ear_);
    // A busy ear is running this very function, perhaps the one that destroys the listener, so it
    // must not be emptied under it.
    if (!ear_->isBusy) ear_->hear = nullptr;        // a line on its way round passes by
}

// The listener is declared after the three lists it fills, so it is built after them and gone
// before them.
Log::Collector::Collector() : listener_([this](Level level, const std::string& text) {
    (level == Level::Error ? errors : level == Level::Warning ? warnings : lines).push_back(text);
}) { ++It().collectors; }

Log::Collector::~Collector() { --It().collectors; }

int Log::Collector::Count(std::string_view text) const {
    return int(std::ranges::count(lines, text) + std::ranges::count(warnings, text) + std::ranges::count(errors, text));
}

// ---- Putting a line together

template <class Number, class... Form> static void AppendNumber(std::string& line, Number number, Form... form) {
    // Enough room for the 20 characters of the longest long long, and for the longest double with
    // 15 digits.
    char digits[32];
    line.append(digits, std::to_chars(digits, digits + sizeof digits, number, form...).ptr);
}

void Log::Append(std::string& line, std::string_view text) { line += text; }
void Log::Append(std::string& line, long long number) { AppendNumber(line, number); }
// Seven digits hide the noise of binary fractions: 0.1f gives "0.1", not "0.1000000015". Doubles
// get 15 for the same reason, so 0.1 + 0.2 gives "0.3".
void Log::Append(std::string& line, float number) { AppendNumber(line, number, std::chars_format::general, 7); }
void Log::Append(std::string& line, double number) { AppendNumber(line, number, std::chars_format::general, 15); }
void Log::Append(std::string& line, const Vec2& point) { line += Joined("(", point.x, ", ", point.y, ")"); }
void Log::Append(std::string& line, const Vec3& point) { line += Joined("(", point.x, ", ", point.y, ", ", point.z, ")"); }
