#pragma once
#include "platform/Roster.h"
#include <array>

// The rectangle of an interface element. Its place follows from its parent's rectangle: the anchors are points of the
// parent (0 to 1), and the pivot, a point of the element (0 to 1), stands `anchoredPosition` away from them. Where the two
// anchors differ, the element stretches with its parent and `sizeDelta` is added.
//
// In the world an element stands at its pixel on the screen, counted from the lower left corner. Everything is worked out
// when it is asked for, so what was just written can be read in the next line.
class Element : public Component, public Placer {
    DESCRIBED(Element)
    FIELD(Vec2, anchorMin, Vec2{0.5f, 0.5f});
    FIELD(Vec2, anchorMax, Vec2{0.5f, 0.5f});
    FIELD(Vec2, pivot, Vec2{0.5f, 0.5f});
    FIELD(Vec2, anchoredPosition);
    FIELD(Vec2, sizeDelta, Vec2{100, 100});

    Element();
    Vec2 Size() const;
    float Width() const { return Size().x; }
    float Height() const { return Size().y; }
    void SetSize(Vec2 size);                            // the anchors stay
    Box LocalBox() const;                               // around the pivot
    std::array<Vec2, 4> WorldCorners() const;           // from the lower left one, clockwise
    bool Contains(Vec2 screenPoint) const;
    void MovePivot(Vec2 pivot);                         // the element stays where it is

    Vec3 PlaceInParent() const override;
    void SetPlaceInParent(Vec3 position) override;

    static Element* Of(const Object& object) { return static_cast<Element*>(object.GetPlacer()); }

private:
    friend class LayoutGroup;
    struct Frame { Vec2 anchor, size; };                // the point of the parent that it hangs on, from the parent's pivot
    Frame InParent() const;
    float depth_ = 0;
};

// The root of a tree of elements that covers the screen. Its scale is how many pixels one unit of the interface takes, so
// that the interface has the size it was made for on every screen. One inside another only lifts what it holds above the
// rest, by its order.
class Canvas : public Component {
    DESCRIBED(Canvas)
    static constexpr int callOrder = -1000;             // others read its scale
    FIELD(Vec2, referenceResolution, Vec2{1920, 1080});
    FIELD(int, sortingOrder, 0);                        // higher ones cover lower ones

    static inline ClassWide<float> size{1};             // the player's wish: 0.5 draws the interface half as large

    bool IsInside() const;                              // another canvas
    float ScaleFactor() const;                          // what is made for the reference fits whole on every screen
    void Created() override { Fit(); }
    void Fit();                                         // to the present size of the screen; every frame by itself

    static std::vector<Handle<Canvas>> All();           // those that are on, the lowest first
    static void FitAll();
    void Enabled() override;
    void Disabled() override;
    Roster<Canvas>::Member onRoster;
};

// Arranges its children that are active, one after the other or in a grid.
class LayoutGroup : public Component {
    DESCRIBED(LayoutGroup)
    enum class Direction { Vertical, Horizontal, Grid };
    FIELD(Direction, direction, Direction::Vertical);
    FIELD(Vec2, spacing);
    FIELD(Vec2, paddingLow);                            // left and bottom
    FIELD(Vec2, paddingHigh);                           // right and top
    FIELD(Vec2, alignment, Vec2{0, 1});                 // of the whole, and across the direction: 0, 1 is the upper left
    FIELD(Vec2, cellSize, Vec2{100, 100});              // of a grid
    FIELD(bool, stretches, false);                      // gives children its own width, or height when they stand side by side
    FIELD(bool, fitsContent, false);                    // takes the size that its children need, along the direction

    struct Spot { const Object* child; Vec2 low, size; };       // from its own lower left corner
    std::vector<Spot> Arrange(Vec2 size) const;
    Vec2 ContentSize() const;
};

// Holds its text's size: for elements that are as large as what they say. Widgets that know their size tell it here.
struct Sized { virtual Vec2 PreferredSize(float width) const = 0; protected: ~Sized() = default; };

class ContentFitter : public Component {
    DESCRIBED(ContentFitter)
    FIELD(bool, fitsWidth, false);
    FIELD(bool, fitsHeight, true);
};

// Fades, or lets the pointer through, everything below it.
class ElementGroup : public Component {
    DESCRIBED(ElementGroup)
    FIELD(float, alpha, 1);
    FIELD(bool, isInteractable, true);
    FIELD(bool, blocksPointer, true);
};

// Hides what its children show outside its rectangle.
class ClipArea : public Component {
    DESCRIBED(ClipArea)
};
