#pragma once
#include "platform/Content.h"
#include <array>

class FontFile;

// A typeface under the game's own name for it: Content::Load<Font>("Title"). Texts that name none are set in "Book".
//
// content/fonts/fonts.json says which files hold the letters, and which package of the system brings them:
//
//     [{"name": "Book", "package": "fonts-sil-gentiumplus", "regular": "/usr/share/fonts/…/Book.ttf", "bold": "…", "italic": "…",
//       "boldItalic": "…", "lineHeight": 1.25, "fallbacks": ["Chinese"]}]
//
// Only the name and the regular file must be there: bold and slanted letters are made from it. The line height is for size 1;
// without it the font's own holds. Letters that a font lacks come from its fallbacks, in order, and so does everything if its
// file is missing on this machine.
class Font : public Asset {
    DESCRIBED(Font, Asset)

    // For the layout of texts.
    struct Source { FontFile* file; bool isThickened, isSlanted; };
    const std::vector<Source>& Sources(bool bold, bool italic) const { return sources[std::size_t(bold + 2 * italic)]; }
    struct Reach { float above = 0, below = 0; };       // of a line, from the foot of the letters, for size 1
    Reach LineReach() const;

    std::array<std::vector<Source>, 4> sources;         // regular, bold, italic, both
    float lineHeight = 0;                               // 0: that of the first file
};

// ---- Pictures of letters

// Names one picture: a glyph of a file in one size, at a quarter of a pixel, bold, slanted or as an outline.
using GlyphKey = std::uint64_t;

struct GlyphPicture {
    int width = 0, height = 0;                          // 0 for glyphs without ink
    int left = 0, top = 0;                              // from the place of the letter to the picture's upper left corner, y up
    std::vector<std::uint8_t> coverage;                 // 0 to 255 for each pixel, row after row from above
};

// Takes 25 microseconds for a Chinese letter, thrice that for its outline: whoever draws texts keeps the pictures.
GlyphPicture DrawGlyph(GlyphKey key);
