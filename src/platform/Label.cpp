/*
 * Turns the fields of a text into layout settings, then lays it out or measures it with them.
 * Layout refills the one layout kept in the object, while the preferred sizes work on a copy, so
 * measuring leaves the kept one as it was.
 */
#include "platform/Label.h"
#include "platform/Locales.h"

DESCRIBE(TextGraphic);
DESCRIBE(Label);
DESCRIBE(RichLabel);

TextSettings TextGraphic::SettingsFor(Vec2 size) const {
    return {.font = font, .size = fontSize, .isBold = isBold, .isItalic = isItalic, .box = size, .alignment = alignment, .wraps = wraps,
            .overflows = overflows, .lineSpacing = lineSpacing, .bestFit = bestFit, .minSize = int(minSize), .maxSize = int(maxSize),
            .language = Locales::Selected().code};
}

const TextLayout& TextGraphic::Layout() const {
    const Element* element = Element::Of(object);
    layout_.LayOut(text, SettingsFor(element ? element->Size() : Vec2{}));
    return layout_;
}

float TextGraphic::PreferredHeight() const {
    const Element* element = Element::Of(object);
    return PreferredSize(element ? element->Size().x : 0).y;
}

Vec2 TextGraphic::PreferredSize(float width) const {
    TextLayout measured = layout_;                  // shares what was shaped before
    TextSettings settings = SettingsFor({width, 0});
    settings.wraps = wraps && width > 0;
    // Best fit would choose a size to suit the box, whose height is 0 here; the text is measured
    // at fontSize instead.
    settings.bestFit = false;
    measured.LayOut(text, settings);
    return {measured.PreferredWidth(), measured.PreferredHeight()};
}
