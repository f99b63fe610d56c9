#pragma once
#include "platform/Content.h"

constexpr int pixelsPerUnit = 32;

class SpriteSheet;

// A picture, or one frame of a sheet. Its name is data: "Reziri_atlas_1_12" is frame 12 of the sheet Reziri_atlas_1, and
// pictures of skills are named after the skill.
class Sprite : public Asset {
    DESCRIBED(Sprite, Asset)
    Vec2 size;                              // in pixels
    Vec2 pivot;                             // in pixels from the lower left corner: what lies at the object's position
    Vec2 corner;                            // of the frame in its picture, from the upper left
    std::filesystem::path picture;
    int frame = 0;
    SpriteSheet* sheet = nullptr;           // sheets live as long as the program
    int readings = 0;                       // of a file that may change: how often it was looked at

    Vec2 SizeInUnits() const { return size / float(pixelsPerUnit); }
    Box Bounds() const { return {-pivot / float(pixelsPerUnit), (size - pivot) / float(pixelsPerUnit)}; }   // around the object
    Box VisiblePart() const;                // in pixels from the lower left corner; the file is read for it, once
    Ref<Sprite> Sibling(int frame) const;   // another frame of the same sheet; none if there is none

private:
    mutable std::optional<Box> visible_;
};

// All frames of a picture in order: content/sprites/<path>.png, cut as <path>.json says:
// {"frame": [width, height], "pivot": [x, y], "count": 240}. Without that file it is one sprite, held at its middle.
class SpriteSheet : public Asset {
    DESCRIBED(SpriteSheet, Asset)
    List<Ref<Sprite>> sprites;
};

// The frames of a sheet in order; an empty list if there is no such sheet.
List<Ref<Sprite>> SpritesOf(std::string_view sheetPath);

// A picture of the player's own, such as that of a saved game; none if the file is no PNG picture. There is one sprite for each
// file: asked again, it shows what the file holds now.
Ref<Sprite> SpriteOfFile(const std::filesystem::path& file);
