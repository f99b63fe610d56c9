/*
 * Each of these components recomputes its own place, size or turn in AfterUpdate from what other
 * elements measure just then, so they follow changes without being told. Heights and lengths are
 * taken in world space and divided by UnitOf before they become a size, which is counted in the
 * object's own units.
 */
#include "ui/SmallLayouts.h"
#include "platform/Element.h"
#include "platform/Label.h"

DESCRIBE(AttachToRect);
DESCRIBE(HeightMatcher);
DESCRIBE(LineDrawer);

// How many pixels one unit of it takes
static float UnitOf(const Object& piece) { return Length(Vec2(piece.ToWorld({0, 1}) - piece.ToWorld({0, 0}))); }

void AttachToRect::AfterUpdate() {
    const Box text = Element::Of(targetText->object)->LocalBox();
    // Alignment shares out the free room: a box from 0 to 200 with a text 120 wide ends at 0 + 80
    // * 0.5 + 120 = 160 when centred, at 200 when alignment is 1.
    const float wide = targetText->PreferredWidth(), end = text.low.x + (text.Size().x - wide) * targetText->alignment.x + wide;
    const Vec2 place(targetText->object.ToWorld({end + spacing, text.Centre().y + verticalOffset}));
    const std::array<Vec2, 4> corners = Element::Of(object)->WorldCorners();
    // Moving by the difference brings the middle of the left edge to the place, whatever the pivot
    // is.
    object.SetPosition(object.Position() + Vec3(place - (corners[0] + corners[1]) * 0.5f));
}

float HeightMatcher::GetTrueHeight() const {
    float low = 99999, high = -99999;
    for (const Handle<Object>& item : itemsToCheck) {
        const std::array<Vec2, 4> corners = Element::Of(*item)->WorldCorners();
        low = std::min(low, corners[0].y);
        high = std::max(high, corners[1].y);
    }
    return high - low;
}

void HeightMatcher::AfterUpdate() {
    Element& own = *Element::Of(object);
    own.SetSize({own.Width(), GetTrueHeight() / UnitOf(object)});
}

void LineDrawer::CreateLine(Vec2 from, Vec2 to) const {
    const Vec2 way = to - from;
    object.SetPosition((from + to) * 0.5f);
    // The line's length is its height, so a way straight up (90 degrees) needs no turn.
    object.SetRotation(Turn::Degrees(std::atan2(way.y, way.x) * 57.29578f - 90));
    Element::Of(object)->SetSize({width, std::max(Length(way) / UnitOf(object), 1.f)});
}
