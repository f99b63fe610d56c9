#pragma once
#include "platform/Font.h"
#include <limits>

// How a text is to stand in its box. Lengths are in the unit of the box, whatever that is on the screen.
struct TextSettings {
    Ref<Font> font;                         // none: "Book"
    float size = 16;                        // of the letters
    bool isBold = false, isItalic = false;
    Vec2 box;                               // width and height
    Vec2 alignment{0, 1};                   // the upper left; 0.5, 0.5 is the middle and 1, 0 the lower right
    bool wraps = true;                      // starts a new line where the box is too narrow
    bool overflows = true;                  // otherwise lines that do not fit into the height are left out
    float lineSpacing = 1;
    bool bestFit = false;                   // takes the largest whole size at which everything fits, from
    int minSize = 10, maxSize = 40;         // these two; a word that must be cut does not fit
    bool hasTags = true;
    std::string language = "en";            // decides where lines may end
    bool breaksInsideCJK = false;           // between any two Chinese or Japanese characters, punctuation too

    bool operator==(const TextSettings&) const = default;
};

// A text laid out in lines, the same on every screen and without one.
//
// Tags colour and shape what they enclose: <color=#RRGGBB> or <color=#RRGGBBAA>, <b>, <i>, <size=20>, closed by </color> and
// so on, or by the end of the text. What follows the digits of a colour is ignored; anything else in angle brackets is text.
//
// A letter is any character outside the tags, spaces and line ends too. Letters are counted from 0. Places are counted from the
// upper left corner of the box, with y up, so that what lies inside has a negative y.
class TextLayout {
public:
    // False if there is no font to be had. The costly part is done once for a text and a font: other sizes and boxes are
    // quick afterwards, and the same settings again cost nothing.
    bool LayOut(std::string_view text, const TextSettings& settings);

    struct Line {
        int letter = 0;                     // the first one
        int character = 0, byte = 0;        // where that stands in the text as given, tags included
        float left = 0, top = 0;
        float width = 0, height = 0;        // without the spaces at which the line was wrapped
        float foot = 0;                     // y of the line on which the letters stand
        int firstGlyph = 0, endGlyph = 0;
    };
    const std::vector<Line>& Lines() const { return lines_; }           // at least one, even without a text
    int LetterCount() const { return int(letters_.size()); }
    float Size() const { return size_; }                                // of the letters: the one that fits best
    float PreferredWidth() const;                                       // without wrapping
    float PreferredHeight() const { return preferredHeight_; }          // at this width, lines left out included

    // From the letter's beginning to that of the next, and from top to bottom of the line. For the letter after the last: where
    // it would stand, without width.
    Box LetterBox(int letter) const;
    Color LetterColor(int letter, Color textColor) const;

    // The letters as pictures, in the order in which they are to be drawn.
    struct Glyph {
        GlyphKey picture;
        Vec2 place;                                                     // a whole pixel; the picture knows its offset from there
        Color color;
    };
    struct Drawing {
        Vec2 corner;                                                    // upper left of the box, in pixels, y up
        float pixelsPerUnit = 1;
        Color color;                                                    // coloured letters take only its alpha
        int letters = std::numeric_limits<int>::max();                  // the first so many: a text types itself without moving
        float outline = 0;                                              // its width, in units
        Color outlineColor{0, 0, 0, 1};
    };
    void AddGlyphs(std::vector<Glyph>& glyphs, const Drawing& drawing) const;

private:
    struct Style {
        bool isBold = false, isItalic = false;
        float size = 0;                                                 // 0: that of the text
        std::optional<Color> color;
        bool ShapesLike(const Style& other) const { return isBold == other.isBold && isItalic == other.isItalic && size == other.size; }
    };
    struct Run { int end; Style style; };                               // letters up to `end` look alike
    struct Shaped {                                                     // lengths are for size 1
        int letter;                                                     // a letter may take several glyphs, and a glyph several letters
        int run;
        std::uint16_t glyph;
        std::uint16_t source;                                           // of the font's sources
        float advance, right, up;
    };

    void ReadText();
    bool Shape();
    void SpaceSigns();
    void ShapePiece(int from, int to, int run, int source, FontFile& file);
    int SourceOf(int letter, const std::vector<Font::Source>& sources, int previous) const;
    void FindBreaks();
    void FitBest();
    bool BreakIntoLines(float size);
    int EndOfLine(int start, float& width, bool& cutsWord);
    void Place();
    void AddGlyphs(std::vector<Glyph>& glyphs, const Drawing& drawing, int outline) const;
    float SizeOf(const Shaped& glyph) const;
    float RightOf(int glyph) const;
    bool IsSpace(int glyph) const;

    std::string text_;
    TextSettings settings_;
    Ref<Font> font_;
    bool isLaidOut_ = false;
    std::u32string letters_;
    std::vector<int> bytes_;                                            // where each letter stands in the text
    std::vector<Run> runs_;
    std::vector<Shaped> glyphs_;
    enum class Break : char { None, InWord, BetweenWords };
    std::vector<Break> breaksBefore_;                                   // each letter; empty until a line is too long
    std::vector<float> lefts_;                                          // of each glyph, in its line
    std::vector<Line> lines_{Line()};
    float size_ = 0, preferredHeight_ = 0;
};
