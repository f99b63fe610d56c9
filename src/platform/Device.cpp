/*
 * Percent-encodes text for links, hands links and clipboard text to the functions in `services`,
 * and turns the game's clock into a local calendar date. InLink encodes one piece strictly before
 * it goes into a link. OpenLink checks the scheme of the finished link and encodes it again, this
 * time keeping '%', so that InLink's escapes are not encoded twice.
 */
#include "platform/Device.h"
#include "platform/Log.h"
#include "platform/Time.h"

static std::string Escaped(std::string_view text, std::string_view allowed) {
    constexpr std::string_view digits = "0123456789ABCDEF";
    std::string escaped;
    // Goes by bytes, unsigned so that values above 127 give valid indexes into digits: a blank is
    // 32, 32 / 16 = 2 and 32 % 16 = 0, which gives %20.
    for (unsigned char c : text) {
        if ((c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || allowed.find(char(c)) != allowed.npos) escaped += char(c);
        else escaped += {'%', digits[c / 16], digits[c % 16]};
    }
    return escaped;
}

std::string Device::InLink(std::string_view text) { return Escaped(text, "-._~"); }

// Line breaks, blanks and quotes must not reach whatever starts the browser or the mail program as they are.
bool Device::OpenLink(std::string_view link) {
    const auto begins = [&](std::string_view scheme) {
        return link.size() > scheme.size() && std::equal(scheme.begin(), scheme.end(), link.begin(), [](char a, char b) { return a == b || a == b - 'A' + 'a'; });
    };
    if (!begins("https://") && !begins("http://") && !begins("mailto:")) {
        Log::Warning("Not opened, neither a web page nor a mail: ", link);
        return false;
    }
    if (services->openLink) services->openLink(Escaped(link, "-._~:/?#[]@!$&'()*+,;=%"));
    // True says that the link was accepted, even when no function is set to open it.
    return true;
}

void Device::Copy(const std::string& text) {
    if (services->copy) services->copy(text);
}

std::tm Device::Now() {
    const std::time_t seconds = Time::Milliseconds() / 1000;
    std::tm now{};
    localtime_r(&seconds, &now);
    return now;
}
