#pragma once
#include <string_view>
#include <vector>

// "sword/3/Iron" has three parts, "" has one. They are views of the text.
inline std::vector<std::string_view> Parts(std::string_view text, char separator = '/') {
    std::vector<std::string_view> parts;
    for (;;) {
        const std::size_t end = text.find(separator);
        parts.push_back(text.substr(0, end));
        if (end == text.npos) return parts;
        text.remove_prefix(end + 1);
    }
}
