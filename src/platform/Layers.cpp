/*
 * Keeps two lists of names, one for layers and one for sorting layers, in which the index of a
 * name is its number. Both begin with "Default" alone and are replaced whole by SetNames, so
 * numbers found earlier may then mean other names.
 */
#include "platform/Layers.h"
#include <algorithm>

namespace {
std::vector<std::string>& Names() {
    static auto& names = *new std::vector<std::string>{"Default"};
    return names;
}
std::vector<std::string>& SortingNames() {
    static auto& names = *new std::vector<std::string>{"Default"};
    return names;
}
}

void Layers::SetNames(std::vector<std::string> names) {
    // A set has 32 bits: a layer numbered 32 or higher would have none.
    names.resize(std::min<std::size_t>(names.size(), 32));
    Names() = std::move(names);
}

Layers Layers::Named(std::initializer_list<std::string_view> names) {
    Layers layers;
    for (std::string_view name : names)
        if (const int number = Number(name); number >= 0) layers.bits |= 1u << number;
    return layers;
}

int Layers::Number(std::string_view name) {
    const auto& names = Names();
    const auto it = std::find(names.begin(), names.end(), name);
    // Unused layers have empty names, so an empty name must not find the first of them.
    return it == names.end() || name.empty() ? -1 : int(it - names.begin());
}

std::string_view Layers::Name(int number) {
    const auto& names = Names();
    // A negative number becomes a huge index here and fails the same test.
    return std::size_t(number) < names.size() ? std::string_view(names[std::size_t(number)]) : std::string_view();
}

void SortingLayers::SetNames(std::vector<std::string> names) { SortingNames() = std::move(names); }

int SortingLayers::Number(std::string_view name) {
    const auto& names = SortingNames();
    const auto it = std::find(names.begin(), names.end(), name);
    return it == names.end() ? 0 : int(it - names.begin());
}

std::string SortingLayers::Name(int number) {
    const auto& names = SortingNames();
    return std::size_t(number) < names.size() ? names[std::size_t(number)] : std::string();
}
