#pragma once
#include <cstdint>
#include <string_view>

// A whole number for a name, the same in every run: quicker to look up than the text.
constexpr int NameId(std::string_view name) {
    std::uint32_t hash = 2166136261u;
    for (char c : name) hash = (hash ^ std::uint8_t(c)) * 16777619u;
    return int(hash);
}
