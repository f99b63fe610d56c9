/*
 * Works out the rectangles of interface elements on demand, from the anchors, layout groups and
 * content of the moment. Element::Size goes up through InParent to the parent's Size, while a
 * group's Arrange goes down and measures its children with OwnSize, so the two directions do not
 * chase each other in a circle. Canvas::Fit gives the outermost element its size, scale and
 * position from the screen, and what lies below follows from these.
 */
#include "platform/Element.h"
#include "platform/Screen.h"

DESCRIBE(Element);
DESCRIBE(Canvas);
DESCRIBE(LayoutGroup);
DESCRIBE(ContentFitter);
DESCRIBE(ElementGroup);
DESCRIBE(ClipArea);

static Vec2 Times(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }

// ---- Element

Element::Element() { object.SetPlacer(this); }

// Children of a group have the place that the group gives them, others the one that their anchors give.
Element::Frame Element::InParent() const {
    const Handle<Object> parent = object.Parent();
    const Element* around = parent ? Of(*parent) : nullptr;
    if (!around) return {{0, 0}, sizeDelta};
    const Vec2 size = around->Size(), corner = -Times(size, around->pivot);
    // PlaceInParent adds anchoredPosition again, so it is subtracted here: a child in an enabled
    // group stays on its spot whatever its anchoredPosition. A child without a spot, such as an
    // inactive one, falls through to its anchors.
    if (const Handle<LayoutGroup> group = parent->Get<LayoutGroup>(); group && group->IsEnabled())
        for (const LayoutGroup::Spot& spot : group->Arrange(size))
            if (spot.child == &object) return {corner + spot.low + Times(spot.size, pivot) - anchoredPosition, spot.size};
    // In a parent 400 wide, anchors at 0.25 and 0.75 with pivot 0.5 give an anchor at 0.5, 200
    // from the left edge. With a sizeDelta of 20 the width is 400 * 0.5 + 20 = 220.
    const Vec2 anchor{anchorMin.x + (anchorMax.x - anchorMin.x) * pivot.x, anchorMin.y + (anchorMax.y - anchorMin.y) * pivot.y};
    return {corner + Times(size, anchor), Times(size, anchorMax - anchorMin) + sizeDelta};
}

static Sized* SizedOn(const Object& object) {
    // Sized is not a Component, hence the cast. The first component that has it decides.
    for (int i = 0; i < object.ComponentCount(); ++i) if (auto* sized = dynamic_cast<Sized*>(&object.ComponentAt(i))) return sized;
    return nullptr;
}

Vec2 Element::Size() const {
    Vec2 size = InParent().size;
    if (const Handle<LayoutGroup> group = Get<LayoutGroup>(); group && group->fitsContent) {
        const Vec2 content = group->ContentSize();
        if (group->direction == LayoutGroup::Direction::Horizontal) size.x = content.x;
        else size.y = content.y;
    }
    if (const Handle<ContentFitter> fitter = Get<ContentFitter>())
        if (const Sized* sized = SizedOn(object)) {
            // Width comes before height, because the height is asked for at the width just
            // settled. A ContentFitter has the last word over a group's fitsContent.
            if (fitter->fitsWidth) size.x = sized->PreferredSize(0).x;
            if (fitter->fitsHeight) size.y = sized->PreferredSize(size.x).y;
        }
    return size;
}

// Adds only the difference, which keeps the stretched part: at 200 from the anchors plus a
// sizeDelta of 20, asking for 300 makes the sizeDelta 100.
void Element::SetSize(Vec2 size) { sizeDelta += size - Size(); }

Box Element::LocalBox() const {
    const Vec2 size = Size(), low = -Times(size, pivot);
    return {low, low + size};
}

std::array<Vec2, 4> Element::WorldCorners() const {
    const Box box = LocalBox();
    return {object.ToWorld(box.low), object.ToWorld({box.low.x, box.high.y}), object.ToWorld(box.high), object.ToWorld({box.high.x, box.low.y})};
}

bool Element::Contains(Vec2 screenPoint) const {
    const Vec3 scale = object.Scale();
    // A scale of zero cannot be undone by ToLocal, so such an element contains no point.
    return scale.x != 0 && scale.y != 0 && LocalBox().Contains(object.ToLocal(screenPoint));
}

void Element::MovePivot(Vec2 moved) {
    // The new place must be worked out while the old pivot still holds. With width 100 and scale
    // 2, moving the pivot from 0.5 to 0 shifts it by -50, which is -100 in the parent.
    // SetPlaceInParent comes after the new pivot is set, since the anchor depends on it.
    const Vec2 shift = Times(Size(), moved - pivot);
    const Vec3 scale = object.LocalScale();
    const Vec3 place = object.LocalPosition() + object.LocalRotation() * Vec3{shift.x * scale.x, shift.y * scale.y};
    pivot = moved;
    SetPlaceInParent(place);
}

Vec3 Element::PlaceInParent() const { return {InParent().anchor + anchoredPosition, depth_}; }

void Element::SetPlaceInParent(Vec3 position) {
    anchoredPosition += Vec2(position) - Vec2(PlaceInParent());
    depth_ = position.z;
}

// ---- Canvas

static Roster<Canvas>& canvases = *new Roster<Canvas>;

// Only canvases on the roster are reached by FitAll and All.
void Canvas::Enabled() { canvases.Enter(*this); }
void Canvas::Disabled() { canvases.Leave(*this); }

float Canvas::ScaleFactor() const {
    // The smaller ratio wins: on 2560 x 1080 with the default reference, 1.33 and 1 give 1, times
    // the player's size.
    return std::min(Screen::Size().x / referenceResolution.x, Screen::Size().y / referenceResolution.y) * size;
}

bool Canvas::IsInside() const { return object.Parent() && object.Parent()->GetInParents<Canvas>(); }

void Canvas::Fit() {
    Element* element = Element::Of(object);
    // A canvas inside another already gets the outer one's scale through its parents; fitting it
    // too would apply the scale twice.
    if (!element || IsInside()) return;
    const float scale = ScaleFactor();
    element->sizeDelta = Screen::Size() / scale;
    object.SetLocalScale({scale, scale, scale});
    // Places the pivot so that the lower left corner falls on pixel 0, 0: with pivot 0.5 and 1920
    // pixels it stands at 960.
    object.SetLocalPosition(Times(Screen::Size(), element->pivot));
}

void Canvas::FitAll() { canvases.Each([](Canvas& c) { c.Fit(); }); }

std::vector<Handle<Canvas>> Canvas::All() {
    std::vector<Handle<Canvas>> all;
    canvases.Each([&](Canvas& c) { all.push_back(c); });
    // Stable, so canvases of equal order keep their order on the roster.
    std::stable_sort(all.begin(), all.end(), [](const Handle<Canvas>& a, const Handle<Canvas>& b) { return a->sortingOrder < b->sortingOrder; });
    return all;
}

// ---- Groups

// A child's own size does not depend on the group that places it.
static Vec2 OwnSize(const Object& child, float width) {
    // Does not call Size, which would ask the parent's group to arrange, and that would come back
    // here without end. Anchors play no part; a width above 0 replaces the child's own before its
    // content is measured.
    const Element& element = *Element::Of(child);
    Vec2 size = element.sizeDelta;
    if (width > 0) size.x = width;
    if (const Handle<LayoutGroup> group = child.Get<LayoutGroup>(); group && group->fitsContent) {
        const Vec2 content = group->ContentSize();
        if (group->direction == LayoutGroup::Direction::Horizontal) size.x = content.x;
        else size.y = content.y;
    }
    if (const Handle<ContentFitter> fitter = child.Get<ContentFitter>())
        if (const Sized* sized = SizedOn(child)) {
            if (fitter->fitsWidth) size.x = sized->PreferredSize(0).x;
            if (fitter->fitsHeight) size.y = sized->PreferredSize(size.x).y;
        }
    return size;
}

std::vector<LayoutGroup::Spot> LayoutGroup::Arrange(Vec2 size) const {
    std::vector<Spot> spots;
    const Vec2 inner = size - paddingLow - paddingHigh;
    const bool isRow = direction == Direction::Horizontal, isGrid = direction == Direction::Grid;
    for (int i = 0; i < object.ChildCount(); ++i) {
        const Object& child = *object.Child(i);
        if (!child.IsActive() || !Element::Of(child)) continue;
        // A stretched column passes its inner width on, so that a text's height fits that width.
        // In a row the height is simply overwritten afterwards.
        Vec2 own = isGrid ? cellSize : OwnSize(child, stretches && !isRow ? inner.x : 0);
        if (stretches && isRow) own.y = inner.y;
        spots.push_back({&child, {}, own});
    }
    if (spots.empty()) return spots;

    // From the upper left, then the whole is moved to where its alignment wants it.
    Vec2 at{0, 0}, whole{0, 0};
    // The last column needs no spacing after it, so one is added to the width: 320 with cells of
    // 100 and spacing 10 gives 330 / 110 = 3. The 0.01 keeps rounding from losing a column, and
    // there is at least one.
    const int columns = isGrid ? std::max(1, int((inner.x + spacing.x + 0.01f) / (cellSize.x + spacing.x))) : 1;
    for (std::size_t i = 0; i < spots.size(); ++i) {
        Spot& spot = spots[i];
        if (isGrid) at = Vec2{float(int(i) % columns) * (cellSize.x + spacing.x), -float(int(i) / columns) * (cellSize.y + spacing.y)};
        // `at` is the upper left corner and y runs down into negative numbers, while a spot is
        // kept by its lower left.
        spot.low = at - Vec2{0, spot.size.y};
        whole = {std::max(whole.x, at.x + spot.size.x), std::max(whole.y, -spot.low.y)};
        // In a grid the step below has no effect, because `at` is set anew from the index for each
        // cell.
        if (isRow) at.x += spot.size.x + spacing.x;
        else at.y -= spot.size.y + spacing.y;
    }
    // Negative when the children need more than there is. With alignment 0, 1 they then run over
    // at the right and bottom.
    const Vec2 free = inner - whole;
    for (Spot& spot : spots) {
        Vec2 across{0, 0};
        if (!isGrid && !isRow) across.x = (whole.x - spot.size.x) * alignment.x;
        if (isRow) across.y = -(whole.y - spot.size.y) * (1 - alignment.y);
        // Turns the negative heights into ones from the group's lower edge: height 200, one child
        // of 50, alignment 0.5 and no padding give 200 - 75 - 50 = 75, the middle.
        spot.low += Vec2{paddingLow.x + free.x * alignment.x, size.y - paddingHigh.y - free.y * (1 - alignment.y)} + across;
    }
    return spots;
}

Vec2 LayoutGroup::ContentSize() const {
    const Element* element = Element::Of(object);
    // Takes sizeDelta because Size would call this method again when fitsContent is set.
    const Vec2 present = element ? element->sizeDelta : Vec2{};
    Vec2 low{1e9f, 1e9f}, high{-1e9f, -1e9f};
    for (const Spot& spot : Arrange({direction == Direction::Horizontal ? 0 : std::max(present.x, 0.f), 0})) {
        low = {std::min(low.x, spot.low.x), std::min(low.y, spot.low.y)};
        high = {std::max(high.x, spot.low.x + spot.size.x), std::max(high.y, spot.low.y + spot.size.y)};
    }
    // Only the extent counts, so the provisional size given to Arrange may shift the spots without
    // harm. Without children `high` stays below `low`, and just the padding is left.
    return (high.x < low.x ? Vec2{} : high - low) + paddingLow + paddingHigh;
}
