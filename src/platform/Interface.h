#pragma once
#include "platform/Element.h"

// A pointer on the screen: the mouse, or one finger.
struct PointerEvent {
    int pointer = -1;                       // the finger, or -1 for the mouse
    int button = 0;                         // 0 left (and every finger), 1 right, 2 middle
    Vec2 position;                          // in pixels
    Vec2 pressPosition;
    Vec2 delta;                             // since the last frame
    float scroll = 0;                       // notches of the wheel, up is positive
    int clickCount = 0;                     // 2: clicked a second time shortly after
    Handle<Object> pressed;                 // the element that took the press
    Handle<Object> dragged;
    Handle<Object> under;                   // the front-most element under the pointer
    bool usesThreshold = true;              // a dragged element may turn it off in its press: then it is dragged at once
    bool isClick = true;                    // whoever made something else of the press turns it off in its release
};

// The interface's events: what is selected, what lies under the pointer, and what a press does.
//
// A press on the screen: the nearest selectable element is selected, then OnPointerDown, OnPointerUp, and OnPointerClick if
// both met the same element and it was not dragged meanwhile. A drag begins when the pointer has moved by the threshold:
// OnBeginDrag, OnDrag each frame in which it moves, OnEndDrag after OnPointerUp. A press beside everything selects nothing.
class Interface {
public:
    static Handle<Object> Selected();               // none once it is gone
    static void Select(Handle<Object> object);      // anything may be selected, also by code and while inactive
    static void Submit(Object& object);             // as if the player confirmed it; a button that cannot be used ignores it

    // The same events, sent by code
    static void SendPointerDown(Object& object, Vec2 position);
    static void SendPointerUp(Object& object, Vec2 position);

    static std::vector<Handle<Object>> ElementsUnder(Vec2 position);        // that take the pointer, front to back
    // The same of the whole screen, for those who ask about many places at once.
    struct Area { Handle<Object> object; Box box; };
    static std::vector<Area> Areas();
    static bool IsPointerOver();                    // any element, in this frame

    static inline ClassWide<float> dragThreshold{10};           // in pixels
    static inline ClassWide<bool> isNavigationOn{true};         // arrow keys and pads move the selection, Return confirms

    static void SendEvents();                       // the engine's, once a frame

};
