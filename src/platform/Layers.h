#pragma once
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

// A set of the 32 layers on which objects lie. Queries, cameras and lights choose by them.
struct Layers {
    std::uint32_t bits = 0;
    constexpr bool Has(int layer) const { return bits >> layer & 1; }
    friend constexpr Layers operator|(Layers a, Layers b) { return {a.bits | b.bits}; }
    constexpr bool operator==(const Layers&) const = default;
    static const Layers all;

    static Layers Named(std::initializer_list<std::string_view> names);     // names that no layer has count for nothing
    static void SetNames(std::vector<std::string> names);                   // content gives them, by number; unused ones are empty
    static int Number(std::string_view name);                               // -1: there is no such layer
    static std::string_view Name(int number);
};
inline constexpr Layers Layers::all{~0u};

// Sprites on a later sorting layer cover those on an earlier one, whatever their order within it.
namespace SortingLayers {
void SetNames(std::vector<std::string> names);
int Number(std::string_view name);              // 0, the first, for an unknown name
std::string Name(int number);
}
