#pragma once
#include <string>
#include <string_view>
#include <vector>

// "Weapon/long_sword_1-1/Silver" by its slashes. Always at least one part.
inline std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> parts;
    for (;;) {
        const std::size_t end = text.find(separator);
        parts.emplace_back(text.substr(0, end));
        if (end == text.npos) return parts;
        text.remove_prefix(end + 1);
    }
}
