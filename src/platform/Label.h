#pragma once
#include "platform/Graphic.h"
#include "platform/TextLayout.h"

// A text in its element's rectangle. Plain labels and the richer ones of dialogues look alike; the game tells them apart by
// their class.
class TextGraphic : public Graphic, public Sized {
    DESCRIBED(TextGraphic, Graphic)
    FIELD(std::string, text);                       // tags colour and shape parts of it: see TextLayout.h
    FIELD(Ref<Font>, font);                         // none: "Book"
    FIELD(float, fontSize, 24);
    FIELD(bool, bestFit, false);                    // takes the largest size between the next two at which the text fits
    FIELD(float, minSize, 10);
    FIELD(float, maxSize, 40);
    FIELD(float, lineSpacing, 1);
    FIELD(bool, isBold, false);
    FIELD(bool, isItalic, false);
    FIELD(Vec2, alignment, Vec2{0, 1});             // 0, 1 is the upper left, 0.5, 0.5 the middle
    FIELD(bool, wraps, true);
    FIELD(bool, overflows, true);                   // otherwise lines that do not fit are left out
    FIELD(float, outline, 0);
    FIELD(Color, outlineColor, Color{0, 0, 0, 1});
    FIELD(int, shownLetters, -1);                   // a text that types itself; -1: all

    TextSettings SettingsFor(Vec2 size) const;      // to lay out other texts as this one would
    const TextLayout& Layout() const;               // as it stands now
    float PreferredWidth() const { return PreferredSize(0).x; }
    float PreferredHeight() const;
    Vec2 PreferredSize(float width) const override; // width 0: without wrapping

private:
    mutable TextLayout layout_;
};

class Label : public TextGraphic { DESCRIBED(Label, TextGraphic) };
class RichLabel : public TextGraphic { DESCRIBED(RichLabel, TextGraphic) };
