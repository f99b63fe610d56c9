/*
 * Turns the input of a frame into pointer events for the components under the mouse or the
 * fingers, and lets keys and pads move the selection. SendEvents finds the elements under a
 * pointer, front first, and passes them to Hover for enter and exit and to Follow for press, drag
 * and release. Between frames, pressedNow keeps what a press has begun and hovered keeps what a
 * pointer was over. An event goes to the nearest object, from the hit element up through its
 * parents, that has code for it. Navigate comes last and works on the object that is selected by
 * then.
 */
#include "platform/Interface.h"
#include "platform/Graphic.h"
#include "platform/Input.h"
#include "platform/Screen.h"
#include "platform/Widgets.h"
#include <map>

DESCRIBE(Graphic);
DESCRIBE(Image);

namespace {

// One mouse button or finger on its way from press to release.
struct Pressed {
    // One event serves from press to release and is handed to components by reference. What a
    // handler changes in it, such as usesThreshold or isClick, therefore holds for the rest of the
    // press.
    PointerEvent event;
    Handle<Object> clickTaker, dragTaker;
    bool isDragging = false;
};
struct Click { Handle<Object> on; double time = -1; int count = 0; };

ClassWide<Handle<Object>> selected;
ClassWide<std::map<std::pair<int, int>, Pressed>> pressedNow;       // by pointer and button
ClassWide<std::map<int, std::vector<Handle<Object>>>> hovered;      // by pointer: the element under it and its parents
// Fingers fill it as well; with several, the last one handled in the frame counts.
ClassWide<std::vector<Handle<Object>>> underMouse;
ClassWide<Click> lastClick;

using Event = void (Component::*)(PointerEvent&);

// Every component of the object that has code for the event.
void Send(Object& object, bool Steps::*handles, Event event, PointerEvent& data) {
    // The count is asked anew in each round, because a handler may change the object's components.
    for (int i = 0; i < object.ComponentCount(); ++i) {
        Component& c = object.ComponentAt(i);
        if (c.Info().steps.*handles && c.IsActiveAndEnabled()) World::Guard(c, "a pointer event", [&] { (c.*event)(data); });
    }
}

// Climbs from the hit element to the root and stops at the first object with an enabled component
// for the event. A press on the label inside a button thus finds the button. The result is empty
// if nobody takes it.
Handle<Object> TakerOf(Handle<Object> from, bool Steps::*handles) {
    for (Handle<Object> o = from; o; o = o->Parent())
        for (int i = 0; i < o->ComponentCount(); ++i)
            if (Component& c = o->ComponentAt(i); c.Info().steps.*handles && c.IsEnabled()) return o;
    return {};
}

Handle<Object> SelectableAt(Handle<Object> from) {
    for (Handle<Object> o = from; o; o = o->Parent()) if (o->Get<Selectable>()) return o;
    return {};
}

// ---- What lies under the pointer

bool IsPassedOver(const Object& object, bool isTop) {
    // Returning true here leaves out the whole branch, not just this object. A canvas within
    // another is skipped as a child, since Canvas::All gives it a turn as top.
    if (!object.IsActiveInScene() || (!isTop && object.Get<Canvas>())) return true;     // a canvas has its own turn
    // A group that lets the pointer through does so for everything below it, too.
    const Handle<ElementGroup> group = object.Get<ElementGroup>();
    return group && !group->blocksPointer;
}

Handle<Graphic> TakerOn(const Object& object) {
    const Handle<Graphic> graphic = object.Get<Graphic>();
    return graphic && graphic->isTarget && graphic->IsEnabled() ? graphic : nullptr;
}

void Collect(const Object& object, Vec2 position, std::vector<Handle<Object>>& found, bool isTop = false) {
    if (IsPassedOver(object, isTop)) return;
    // Outside a clip area neither the object nor its children can be hit, even where a child
    // reaches beyond the edge.
    if (object.Get<ClipArea>() && !Element::Of(object)->Contains(position)) return;
    // Children are drawn over their parent and later ones over earlier ones. Going backwards and
    // adding the parent last puts the foremost element at the front of the list.
    for (int i = object.ChildCount() - 1; i >= 0; --i) Collect(*object.Child(i), position, found);
    if (const Handle<Graphic> graphic = TakerOn(object); graphic && graphic->IsHit(position)) found.push_back(const_cast<Object&>(object));
}

void Collect(const Object& object, Box seen, std::vector<Interface::Area>& found, bool isTop = false) {
    if (IsPassedOver(object, isTop)) return;
    const bool isClip = bool(object.Get<ClipArea>()), takes = bool(TakerOn(object));
    Box box = seen;
    if (const Element* element = isClip || takes ? Element::Of(object) : nullptr) {
        const auto corners = element->WorldCorners();
        // The overlap of the element and what is still visible: with 0 to 800 seen, an element
        // from 700 to 900 keeps 700 to 800.
        box = {{std::max(seen.low.x, corners[0].x), std::max(seen.low.y, corners[0].y)}, {std::min(seen.high.x, corners[2].x), std::min(seen.high.y, corners[2].y)}};
    }
    // Just a clip area narrows the view for its children; they may reach beyond an ordinary
    // graphic.
    for (int i = object.ChildCount() - 1; i >= 0; --i) Collect(*object.Child(i), isClip ? box : seen, found);
    // Where there is no overlap, low is not below high and the element is left out.
    if (takes && box.low.x < box.high.x && box.low.y < box.high.y) found.push_back({const_cast<Object&>(object), box});
}

// ---- From press to release

void Press(int pointer, int button, Vec2 position, const std::vector<Handle<Object>>& under) {
    Pressed& press = (*pressedNow)[{pointer, button}];
    // Clears what an earlier press may have left under this pointer and button.
    press = {};
    PointerEvent& event = press.event;
    event.pointer = pointer;
    event.button = button;
    event.position = event.pressPosition = position;
    if (!under.empty()) event.under = under.front();
    // A press beside everything selectable gives an empty handle and so clears the selection.
    Interface::Select(SelectableAt(event.under));
    // The three takers are looked up separately and may differ: in a scrolling list, a button can
    // take press and click while the list takes the drag.
    event.pressed = TakerOf(event.under, &Steps::pointerDown);
    press.clickTaker = TakerOf(event.under, &Steps::pointerClick);
    press.dragTaker = TakerOf(event.under, &Steps::drag);
    Click& last = *lastClick;
    // The time runs from the release of the last click to this press. Released at 2.0 and pressed
    // again at 2.2 on the same taker, the count becomes 2; pressed at 2.5 it starts again at 1.
    const bool isAnother = last.on && last.on == press.clickTaker && Time::real - last.time < 0.3;
    event.clickCount = isAnother ? last.count + 1 : 1;
    if (event.pressed) Send(*event.pressed, &Steps::pointerDown, &Component::OnPointerDown, event);
}

void Move(Pressed& press, Vec2 position, const std::vector<Handle<Object>>& under) {
    PointerEvent& event = press.event;
    // In the frame of the press this is zero, because Press has just set the position.
    event.delta = position - event.position;
    event.position = position;
    event.under = under.empty() ? nullptr : under.front();
    if (!press.dragTaker) return;
    if (!press.isDragging) {
        // The distance is measured from where the press began, not from the last frame. With a
        // threshold of 10, a pointer 6 away waits and one 12 away starts the drag.
        if (event.usesThreshold && Distance(position, event.pressPosition) < *Interface::dragThreshold) return;
        if (!event.usesThreshold && event.delta == Vec2{}) return;
        press.isDragging = true;
        event.dragged = press.dragTaker;
        Send(*press.dragTaker, &Steps::beginDrag, &Component::OnBeginDrag, event);
    }
    // Begin and first drag come in the same frame. The taker is tested again because its handler
    // for the begin has run in between.
    if (press.dragTaker && event.delta != Vec2{}) Send(*press.dragTaker, &Steps::drag, &Component::OnDrag, event);
}

void Release(Pressed& press) {
    PointerEvent& event = press.event;
    if (event.pressed) Send(*event.pressed, &Steps::pointerUp, &Component::OnPointerUp, event);
    // A click needs the release over the same taker as the press, though it may be over another of
    // its children. Sliding off a button before letting go gives no click.
    const bool isOver = press.clickTaker && TakerOf(event.under, &Steps::pointerClick) == press.clickTaker;
    // A drag that has begun rules out the click, and so does a handler that has cleared isClick.
    const bool isClick = isOver && event.isClick && !press.isDragging;
    if (isClick) {
        lastClick = Click{press.clickTaker, Time::real, event.clickCount};
        Send(*press.clickTaker, &Steps::pointerClick, &Component::OnPointerClick, event);
    }
    if (!press.isDragging) return;
    // The drop comes before the end of the drag, and goes to what lies under the pointer rather
    // than to what is dragged.
    if (const Handle<Object> taker = TakerOf(event.under, &Steps::drop)) Send(*taker, &Steps::drop, &Component::OnDrop, event);
    if (press.dragTaker) Send(*press.dragTaker, &Steps::endDrag, &Component::OnEndDrag, event);
}

void Follow(int pointer, int button, Vec2 position, const std::vector<Handle<Object>>& under, bool wasPressed, bool wasReleased) {
    if (wasPressed) Press(pointer, button, position, under);
    const auto found = (*pressedNow).find({pointer, button});
    // Without a press on record there is nothing to move or release.
    if (found == (*pressedNow).end()) return;
    Pressed& press = found->second;
    // Runs in the frame of the release as well, so that Release sees the last position and what
    // lies there. Pressed and released in one frame, a button goes through all three steps in this
    // call.
    Move(press, position, under);
    if (!wasReleased) return;
    Release(press);
    (*pressedNow).erase({pointer, button});
}

void Hover(int pointer, Vec2 position, const std::vector<Handle<Object>>& under) {
    std::vector<Handle<Object>> now;
    // The list holds the element and its parents. Moving from a button to the label inside it
    // therefore sends the button no exit.
    for (Handle<Object> o = under.empty() ? nullptr : under.front(); o; o = o->Parent()) now.push_back(o);
    const std::vector<Handle<Object>> before = std::exchange((*hovered)[pointer], now);
    PointerEvent event;
    event.pointer = pointer;
    event.position = position;
    event.under = now.empty() ? nullptr : now.front();
    const auto has = [](const std::vector<Handle<Object>>& all, const Handle<Object>& one) { return std::find(all.begin(), all.end(), one) != all.end(); };
    // Exits go out before enters, and objects found in both lists hear nothing.
    for (const Handle<Object>& o : before) if (o && !has(now, o)) Send(*o, &Steps::pointerExit, &Component::OnPointerExit, event);
    for (const Handle<Object>& o : now) if (o && !has(before, o)) Send(*o, &Steps::pointerEnter, &Component::OnPointerEnter, event);
}

void Scroll(Vec2 position, const std::vector<Handle<Object>>& under) {
    const float wheel = Input::Axis("Mouse ScrollWheel");
    if (wheel == 0 || under.empty()) return;
    PointerEvent event;
    event.position = position;
    // The axis gives 0.1 for a notch, the event 1.
    event.scroll = wheel * 10;
    event.under = under.front();
    if (const Handle<Object> taker = TakerOf(event.under, &Steps::scroll)) Send(*taker, &Steps::scroll, &Component::OnScroll, event);
}

// ---- Keys and pads

// The nearest one that lies mostly in that direction.
Handle<Object> Neighbour(const Object& from, Vec2 way) {
    Handle<Object> best;
    float nearest = 1e9f;
    const Vec2 here = from.Position();
    const auto visit = [&](auto& self, const Object& object) -> void {
        if (!object.IsActiveInScene()) return;
        if (const Handle<Selectable> s = object.Get<Selectable>(); s && &object != &from && s->IsInteractable()) {
            const Vec2 to = Vec2(object.Position()) - here;
            // Along is the distance in the wanted direction, aside the distance across it; one of
            // the two products in aside is zero, as way points along an axis.
            const float along = to.x * way.x + to.y * way.y, aside = std::abs(to.x * way.y) + std::abs(to.y * way.x);
            // Distance aside counts double, and more than twice as much aside as along is refused.
            // Going up, an object at (0, 100) scores 100 and one at (30, 50) scores 50 + 60 = 110,
            // so the first wins.
            if (along > 0 && aside <= along * 2 && along + aside * 2 < nearest) { nearest = along + aside * 2; best = const_cast<Object&>(object); }
        }
        for (int i = 0; i < object.ChildCount(); ++i) self(self, *object.Child(i));
    };
    for (const Handle<Canvas>& canvas : Canvas::All()) visit(visit, canvas->object);
    return best;
}

void Navigate() {
    const Handle<Object> at = Interface::Selected();
    if (!at || !at->IsActiveInScene() || !*Interface::isNavigationOn) return;
    // While a text field is being edited, arrows and Return do not move the selection or submit.
    if (const Handle<InputField> field = at->Get<InputField>(); field && field->IsActivated()) return;
    const std::shared_ptr<Pad> pad = Input::CurrentPad();
    const auto wasPressed = [&](KeyCode key, PadButton button) { return Input::WasPressed(key) || (pad && pad->WasPressed(button)); };
    const Handle<Selectable> from = at->Get<Selectable>();
    const auto go = [&](Vec2 way, Handle<Object> Selectable::*authored) {
        // A neighbour set by hand goes before the search by position.
        const Handle<Object> next = from && (*from).*authored ? (*from).*authored : Neighbour(*at, way);
        // At the edge, where nothing is found, the selection stays.
        if (next) Interface::Select(next);
    };
    // The chain allows one step a frame; with two directions pressed at once, the earlier branch
    // wins.
    if (wasPressed(KeyCode::UpArrow, PadButton::Up)) go({0, 1}, &Selectable::up);
    else if (wasPressed(KeyCode::DownArrow, PadButton::Down)) go({0, -1}, &Selectable::down);
    else if (wasPressed(KeyCode::LeftArrow, PadButton::Left)) go({-1, 0}, &Selectable::left);
    else if (wasPressed(KeyCode::RightArrow, PadButton::Right)) go({1, 0}, &Selectable::right);
    else if (wasPressed(KeyCode::Return, PadButton::South)) Interface::Submit(*at);
}

PointerEvent EventAt(Object& object, Vec2 position) {
    PointerEvent event;
    event.position = event.pressPosition = position;
    event.clickCount = 1;
    event.pressed = event.under = object;
    return event;
}

} // namespace

bool Graphic::IsHit(Vec2 point) const {
    const Element* element = Element::Of(object);
    // An object without an element has no area and cannot be hit.
    return element && element->Contains(point);
}

Handle<Object> Interface::Selected() { return *selected; }

void Interface::Select(Handle<Object> object) { selected = object; }

void Interface::Submit(Object& object) {
    for (int i = 0; i < object.ComponentCount(); ++i)
        if (Component& c = object.ComponentAt(i); c.Info().steps.submit) World::Guard(c, "OnSubmit", [&] { c.OnSubmit(); });
}

// Goes straight to the object's own components, without a search among its parents. No press is
// recorded, so neither drag nor click follows from it.
void Interface::SendPointerDown(Object& object, Vec2 position) {
    PointerEvent event = EventAt(object, position);
    Send(object, &Steps::pointerDown, &Component::OnPointerDown, event);
}

void Interface::SendPointerUp(Object& object, Vec2 position) {
    PointerEvent event = EventAt(object, position);
    Send(object, &Steps::pointerUp, &Component::OnPointerUp, event);
}

std::vector<Handle<Object>> Interface::ElementsUnder(Vec2 position) {
    std::vector<Handle<Object>> found;
    const std::vector<Handle<Canvas>> canvases = Canvas::All();
    // Canvases are taken from last to first, so the elements of the last one lead the list. Press
    // and Hover rely on the front entry being the foremost.
    for (auto canvas = canvases.rbegin(); canvas != canvases.rend(); ++canvas) Collect((*canvas)->object, position, found, true);
    return found;
}

std::vector<Interface::Area> Interface::Areas() {
    std::vector<Area> found;
    const std::vector<Handle<Canvas>> canvases = Canvas::All();
    // The order is that of ElementsUnder, and the whole screen is the first limit for the boxes.
    for (auto canvas = canvases.rbegin(); canvas != canvases.rend(); ++canvas) Collect((*canvas)->object, Box{{}, Screen::Size()}, found, true);
    return found;
}

bool Interface::IsPointerOver() { return !(*underMouse).empty(); }

void Interface::SendEvents() {
    const std::vector<Touch> touches = Input::Touches();
    for (const Touch& touch : touches) {
        const auto under = ElementsUnder(touch.position);
        const bool hasEnded = touch.phase == Touch::Phase::Ended || touch.phase == Touch::Phase::Canceled;
        underMouse = under;
        // A finger that was lifted is over nothing, so its elements get their exit. Follow still
        // gets the real list, without which the release could not become a click.
        Hover(touch.finger, touch.position, hasEnded ? std::vector<Handle<Object>>() : under);
        Follow(touch.finger, 0, touch.position, under, touch.phase == Touch::Phase::Began, hasEnded);
    }
    // A finger also holds the left mouse button. Reading the mouse at the same time would make two
    // presses of one.
    if (touches.empty()) {
        const Vec2 position = Input::Pointer();
        const auto under = ElementsUnder(position);
        underMouse = under;
        // The number -1 stands for the mouse and keeps its records apart from those of the
        // fingers.
        Hover(-1, position, under);
        for (int button = 0; button < 3; ++button) {
            const KeyCode code = KeyCode(int(KeyCode::Mouse0) + button);
            Follow(-1, button, position, under, Input::WasPressed(code), Input::WasReleased(code));
        }
        Scroll(position, under);
    }
    // After the pointer, so that keys act on what a press in this frame has selected.
    Navigate();
}
