#include "platform/Device.h"
#include "platform/Log.h"
#include "platform/Time.h"

static std::string Small(std::string_view text) {
    std::string small(text);
    for (char& c : small) if (c >= 'A' && c <= 'Z') c = char(c - 'A' + 'a');
    return small;
}

// Line breaks, blanks and quotes of a prepared mail must not reach whatever starts the mail program as they are.
static std::string Escaped(std::string_view link) {
    constexpr std::string_view allowed = "-._~:/?#[]@!$&'()*+,;=%";
    constexpr std::string_view digits = "0123456789ABCDEF";
    std::string escaped;
    for (unsigned char c : link) {
        if ((c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || allowed.find(char(c)) != allowed.npos) escaped += char(c);
        else escaped += {'%', digits[c / 16], digits[c % 16]};
    }
    return escaped;
}

bool Device::OpenLink(std::string_view link) {
    const std::string scheme = Small(link.substr(0, link.find(':')));
    if (scheme != "https" && scheme != "http" && scheme != "mailto") {
        Log::Warning("Not opened, neither a web page nor a mail: " + std::string(link));
        return false;
    }
    if (services->openLink) services->openLink(Escaped(link));
    return true;
}

static ClassWide<std::string> ownClipboard;

void Device::Copy(const std::string& text) {
    ownClipboard = text;
    if (services->copy) services->copy(text);
}

std::string Device::Clipboard() { return services->clipboard ? services->clipboard() : std::string(ownClipboard); }

std::shared_ptr<ScreenKeyboard> Device::OpenKeyboard(const std::string& text, bool numberPad) {
    return services->openKeyboard ? services->openKeyboard(text, numberPad) : nullptr;
}

std::tm Device::Now() {
    const std::time_t seconds = Time::Milliseconds() / 1000;
    std::tm now{};
    localtime_r(&seconds, &now);
    return now;
}

std::string Device::DateAndTime() {
    static const locale_t players = [] {
        const locale_t own = newlocale(LC_TIME_MASK, "", nullptr);
        return own ? own : newlocale(LC_TIME_MASK, "C", nullptr);
    }();
    const std::tm now = Now();
    char text[128];
    return {text, strftime_l(text, sizeof text, "%x %X", &now, players)};
}
