#pragma once
#include "platform/Component.h"

// Shows how one thing is dragged to another: a pale copy of its picture slides there, rests, and begins again.
class DragSimulator : public Component {
    DESCRIBED(DragSimulator)
    FIELD(Handle<Object>, draggedReferenceImage);
    FIELD(Handle<Object>, dragToImage);
    FIELD(Handle<Object>, draggedImage);            // the copy
    FIELD(float, dragSpeed, 600);                   // units of the interface in a second
    FIELD(float, resetTime, 1);                     // seconds that it rests

    void Show(Handle<Object> from, Handle<Object> to);
    bool IsSeen() const;                            // both of its ends are
    void Slide();                                   // a little farther; for every frame in which it is to be seen

private:
    void Setup();
    float timer_ = 0;
};
