#pragma once
#include "platform/Values.h"
#include <cstdint>
#include <filesystem>
#include <optional>
#include <span>
#include <string>
#include <vector>

// A picture in memory: rows from the top, four bytes a pixel (red, green, blue, opacity).
struct Picture {
    int width = 0, height = 0;
    std::vector<std::uint8_t> bytes;

    Picture() = default;
    Picture(int width, int height, Color fill = {0, 0, 0, 0});
    // White, as opaque as each byte says: the shape of a letter. Rows may be longer than the picture is wide.
    static Picture Shape(int width, int height, const std::uint8_t* opacity, int rowLength);

    Color At(int x, int y) const;                   // transparent outside
    void Set(int x, int y, Color color);            // nothing outside

    Picture Part(int x, int y, int width, int height) const;
    Picture Resized(int width, int height) const;   // a smaller one blends the pixels that fall together

    // Files come from players too: whatever is not a whole and sound PNG gives none, and the problem in a few words.
    static std::optional<Picture> FromPng(std::span<const std::uint8_t> file, std::string* problem = nullptr);
    static std::optional<Picture> Read(const std::filesystem::path& file, std::string* problem = nullptr);

    // Made to be quick rather than small. Without transparent pixels the file has no opacity either.
    std::vector<std::uint8_t> ToPng() const;
};
