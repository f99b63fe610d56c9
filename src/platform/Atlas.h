#pragma once
#include "platform/Picture.h"
#include <memory>

// All pictures that can be drawn, side by side in one texture: whatever shows them goes to the screen in one go.
//
// Around each lies a gap in which its outline can be drawn, also between the frames of a sheet.
class Atlas {
public:
    // One of the pictures. Number 0, the one to begin with, is plain white.
    struct Region {
        std::uint32_t number = 0;
        constexpr bool operator==(const Region&) const = default;
    };

    Region Add(const Picture& picture);                     // an empty one, such as a space, shows nothing
    void Change(Region region, const Picture& picture);     // its size may change too
    void Remove(Region region);
    Vec2 SizeOf(Region region) const;

    // All frames of a sheet, cut out of its picture row by row. To prepare them takes nearly all of the time, and any thread
    // can do it. They are removed together.
    struct Sheet;
    static std::shared_ptr<const Sheet> Prepare(const Picture& picture, int frameWidth, int frameHeight, int count);
    std::vector<Region> Add(const Sheet& sheet);

    int Pages() const;                                      // 21 MB each
    // For the pictures to come, as another page means copying all others. More free pages are given back where that is worth it.
    void KeepOnePageFree();

    // ---- For the painter

    static constexpr int pageSide = 2048;
    static constexpr int levels = 3;                        // each half as large as the one before
    static constexpr int widestOutline = 4;

    struct Place {
        int width = 0, height = 0;
        int page = 0, x = 0, y = 0;                         // of the upper left corner
        int taken = 0;                                      // width of the row's piece that goes back with it
        int columns = 0;                                    // a picture larger than a page is cut into parts, row by row
        std::vector<Region> parts;
    };
    static constexpr int largestPart = pageSide - 16;
    const Place& PlaceOf(Region region) const;
    unsigned Texture() const;
    unsigned Changes() const;                               // another number whenever any picture came or changed

    Atlas();                                                // belongs to the drawing context of its thread
    ~Atlas();
    Atlas(const Atlas&) = delete;

private:
    struct Store;
    std::unique_ptr<Store> store_;
};
