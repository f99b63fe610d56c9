#pragma once
#include "platform/Component.h"

// Keeps a picture right behind the end of a text, however long that is.
class AttachToRect : public Component {
    DESCRIBED(AttachToRect)
    NEEDED(Handle<class TextGraphic>, targetText);
    FIELD(float, spacing);                          // between them, in units of the text
    FIELD(float, verticalOffset);
    void AfterUpdate() override;
};

// As high as others are together, from the lowest edge to the highest: a frame behind them, say.
class HeightMatcher : public Component {
    DESCRIBED(HeightMatcher)
    NEEDED(List<Handle<Object>>, itemsToCheck, newList);
    void AfterUpdate() override;

private:
    float GetTrueHeight() const;                    // in pixels of the screen
};

// An image that is drawn as a line from one element to another, behind what stands beside it.
class LineDrawer : public Component {
    DESCRIBED(LineDrawer)
    NEEDED(Handle<Object>, start);
    NEEDED(Handle<Object>, end);
    FIELD(float, width, 5);
    void Start() override { object.SetSiblingIndex(0); }
    void AfterUpdate() override { CreateLine(start->Position(), end->Position()); }

private:
    void CreateLine(Vec2 from, Vec2 to) const;
};
