/*
 * Turns clicks, drags, the wheel and keys into the values of widgets and tells listeners of them.
 * Toggle, Slider, Dropdown and Scrollbar set their value in two ways: the quiet one stores it and
 * updates what is seen, the other also tells the listeners if it changed. Where one widget follows
 * another the quiet way keeps changes from running in circles. Dropdown builds its open list from
 * a pattern, with Toggles as rows and a Button behind them; ScrollView and its Scrollbar follow
 * each other; InputField edits while it is selected.
 */
#include "platform/Widgets.h"
#include "platform/Input.h"
#include "platform/Label.h"

DESCRIBE(Selectable);
DESCRIBE(Button, Press);
DESCRIBE(Toggle, SetOn);
DESCRIBE(Slider, SetValue);
DESCRIBE(DropdownOption);
DESCRIBE(Dropdown, Show, Hide, SetValue);
DESCRIBE(Scrollbar, SetValue);
DESCRIBE(ScrollView);
DESCRIBE(InputField, Activate, Deactivate);

// Tells the listeners of a change, unless one of them made it.
template <class Value> static void Tell(bool& isTelling, Component& widget, const List<Ref<Binding>>& bindings, const std::vector<std::function<void(Value)>>& listeners, Value value) {
    // A value set by a listener stays set but starts no second round; the remaining listeners
    // still get the value this round began with.
    if (std::exchange(isTelling, true)) return;
    Fire(bindings, widget);
    // A listener may add or remove others, which would upset a walk over the list itself.
    const auto present = listeners;
    for (const auto& listener : present) World::Guard(widget, "a listener", [&] { listener(value); });
    isTelling = false;
}

// ---- Selectable

bool Selectable::IsInteractable() const {
    if (!interactable || !IsEnabled()) return false;
    // The walk begins at the object itself, and one group switched off anywhere above is enough.
    for (Handle<Object> o = object; o; o = o->Parent())
        if (const Handle<ElementGroup> group = o->Get<ElementGroup>(); group && !group->isInteractable) return false;
    return true;
}

void Selectable::AfterUpdate() {
    const Handle<Graphic> shown = targetGraphic ? targetGraphic : Get<Graphic>();
    if (!shown) return;
    const bool isSelected = Interface::Selected() == Handle<Object>(object);
    // The order decides: disabled beats pressed, and pressed beats hovered or selected. The tint
    // is chosen anew each time, so changing a state needs no further call.
    shown->tint = !IsInteractable() ? disabledColor : isPressed_ ? pressedColor : isHovered_ || isSelected ? highlightedColor : normalColor;
}

// ---- Button

void Button::Press() {
    if (!IsInteractable() || !object.IsActiveInScene()) return;
    Fire(onClick, *this);
    const auto present = listeners;
    for (const auto& listener : present) World::Guard(*this, "a listener", listener);
}

void Button::OnPointerClick(PointerEvent& event) { if (event.button == 0) Press(); }

// ---- Toggle

void Toggle::SetOnQuietly(bool on) {
    // Leaves the rest of the group and the listeners alone. Dropdown::Show marks the present row
    // this way without choosing it.
    isOn = on;
    if (mark) mark->SetEnabled(on);
}

void Toggle::SetOn(bool on) {
    if (on == isOn) return;
    SetOnQuietly(on);
    // Switching on switches off the others of the same group, and they tell their listeners before
    // this one does. Their SetOn(false) never enters this branch, so it goes no deeper.
    if (on && group)
        for (Handle<Toggle> other : group->GetAll<Toggle>(true))
            if (&*other != this && other->group == group) other->SetOn(false);
    Tell(isTelling_, *this, onValueChanged, listeners, isOn);
}

void Toggle::OnPointerClick(PointerEvent& event) { if (event.button == 0) OnSubmit(); }

void Toggle::OnSubmit() { if (IsInteractable()) SetOn(!isOn); }

// ---- Slider

float Slider::NormalizedValue() const { return maxValue == minValue ? 0 : Clamp((value - minValue) / (maxValue - minValue), 0.f, 1.f); }

void Slider::SetValueQuietly(float wanted) {
    // Rounded first, then limited: with a maxValue of 2.5 a wanted 2.7 becomes 3 and ends at 2.5.
    value = Clamp(wholeNumbers ? HalfEven(wanted) : wanted, minValue, maxValue);
    const float part = NormalizedValue();
    const auto along = [this](Vec2& p, float x) { (isVertical ? p.y : p.x) = x; };
    // The fill grows by its upper anchor alone. The knob gets both anchors at one place, so it
    // moves and keeps its size: 3 between 0 and 10 puts it at 0.3.
    if (fill) along(fill->anchorMax, part);
    if (knob) { along(knob->anchorMin, part); along(knob->anchorMax, part); }
}

void Slider::SetValue(float wanted) {
    const float before = value;
    SetValueQuietly(wanted);
    // Compared after limiting, so pulling on beyond the end tells nobody again.
    if (value != before) Tell(isTelling_, *this, onValueChanged, listeners, value);
}

void Slider::OnPointerDown(PointerEvent& event) {
    Selectable::OnPointerDown(event);
    event.usesThreshold = false;
    Follow(event);
}

// The pointer's place on the track, which is what the knob or the fill hangs in.
void Slider::Follow(const PointerEvent& event) {
    if (!IsInteractable() || event.button != 0) return;
    const Handle<Element> part = knob ? knob : fill;
    const Handle<Object> track = part && part->object.Parent() ? part->object.Parent() : Handle<Object>(object);
    const Element* element = Element::Of(*track);
    if (!element) return;
    const Box box = element->LocalBox();
    const Vec2 p = Vec2(track->ToLocal(event.position)) - box.low, size = box.Size();
    // At least 1 as the divisor keeps an empty track from dividing by zero. On a track 200 wide,
    // 50 from its left edge is 0.25, which between 0 and 10 gives 2.5, or 2 with wholeNumbers.
    const float way = isVertical ? p.y / std::max(size.y, 1.f) : p.x / std::max(size.x, 1.f);
    SetValue(minValue + (maxValue - minValue) * Clamp(way, 0.f, 1.f));
}

// ---- Dropdown

void Dropdown::RefreshShownValue() {
    // The value is not limited to the options; one outside them, such as -1, shows an empty
    // caption and no image.
    const bool isOption = value >= 0 && value < options.Count();
    if (caption) caption->text = isOption ? options[value]->text : "";
    if (captionImage) {
        captionImage->sprite = isOption ? options[value]->image : nullptr;
        captionImage->SetEnabled(bool(captionImage->sprite));
    }
}

void Dropdown::SetValueQuietly(int wanted) {
    value = wanted;
    RefreshShownValue();
}

void Dropdown::SetValue(int wanted) {
    if (wanted == value) return;
    SetValueQuietly(wanted);
    Tell(isTelling_, *this, onValueChanged, listeners, value);
}

static Handle<Object> RootCanvas(Handle<Object> from) {
    Handle<Object> found;
    // Goes on to the top, so the outermost canvas wins; null if there is none.
    for (Handle<Object> o = from; o; o = o->Parent()) if (o->Get<Canvas>()) found = o;
    return found;
}

void Dropdown::Show() {
    // The first child is the pattern. Its own first child must hold the parent of the rows, and
    // that one a first row to copy.
    if (IsOpen() || object.ChildCount() == 0 || !object.IsActiveInScene()) return;
    const Handle<Object> pattern = object.Child(0);

    // Catches every press beside the list.
    if (const Handle<Object> canvas = RootCanvas(object)) {
        blocker_ = Object::Make("Blocker", canvas);
        const Handle<Element> all = blocker_->Add<Element>();
        // Anchors in opposite corners and no extra size make it cover the whole canvas. It sorts
        // one below the list, which therefore gets its own presses first.
        all->anchorMin = {0, 0};
        all->anchorMax = {1, 1};
        all->sizeDelta = {};
        blocker_->Add<Canvas>()->sortingOrder = 29999;
        blocker_->Add<Image>()->color = {0, 0, 0, 0};
        // The handle is asked first because the dropdown may be gone by the time of the press.
        blocker_->Add<Button>()->listeners.push_back([self = Handle<Dropdown>(*this)] { if (self) self->Hide(); });
    }

    list_ = pattern->Copy(object);
    list_->name = "Dropdown List";
    list_->Add<Canvas>()->sortingOrder = 30000;
    const Handle<Object> rows = list_->Child(0)->Child(0), first = rows->Child(0);
    // The pattern row stays in the list, switched off. Its copies start switched off too and
    // appear only once they are filled.
    first->SetActive(false);
    for (int i = 0; i < options.Count(); ++i) {
        const Handle<Object> row = first->Copy(rows);
        row->name = "Item " + std::to_string(i) + ": " + options[i]->text;
        if (const Handle<Label> label = row->GetInChildren<Label>()) label->text = options[i]->text;
        for (Handle<Image> image : row->GetAll<Image>(true))
            if (image->object.name == "Item Image") { image->sprite = options[i]->image; image->SetEnabled(bool(image->sprite)); }
        if (const Handle<Toggle> toggle = row->Get<Toggle>()) {
            toggle->SetOnQuietly(i == value);
            // The new state is ignored: pressing the row already chosen switches it off, yet must
            // close the list as well. SetValue then finds the same value and tells nobody.
            toggle->listeners.push_back([self = Handle<Dropdown>(*this), i](bool) { if (self) self->Choose(i); });
        }
        row->SetActive(true);
    }
    list_->SetActive(true);
}

void Dropdown::Choose(int option) {
    // Closed first, so that the listeners of the new value find no open list.
    Hide();
    SetValue(option);
}

void Dropdown::Hide() {
    // With nothing open both handles are null and are passed over, so Hide may be called at any
    // time.
    for (const Handle<Object>& part : {list_, blocker_}) {
        if (!part) continue;
        part->SetActive(false);                         // what the choice opens must not find them in its way
        part->Destroy();
    }
    if (list_) Interface::Select(object);
    list_ = blocker_ = nullptr;
}

void Dropdown::OnPointerClick(PointerEvent& event) { if (event.button == 0) OnSubmit(); }

void Dropdown::OnSubmit() { if (IsInteractable()) Show(); }

void Dropdown::Disabled() {
    Selectable::Disabled();
    // The blocker hangs in the canvas, not in this object, and would go on catching presses after
    // the dropdown is disabled.
    Hide();
}

// ---- Scrollbar

void Scrollbar::SetValueQuietly(float wanted) {
    value = Clamp(wanted, 0.f, 1.f);
    if (!knob) return;
    // The knob covers `size` of the track, but at least a twentieth so that it can be gripped. It
    // travels only over the rest: size 0.25 at value 1 reaches from 0.75 to 1.
    const float part = Clamp(size, 0.05f, 1.f), low = value * (1 - part);
    (isVertical ? knob->anchorMin.y : knob->anchorMin.x) = low;
    (isVertical ? knob->anchorMax.y : knob->anchorMax.x) = low + part;
}

void Scrollbar::SetValue(float wanted) {
    const float before = value;
    SetValueQuietly(wanted);
    if (value == before) return;
    const auto present = listeners;
    for (const auto& listener : present) World::Guard(*this, "a listener", [&] { listener(value); });
}

static float PlaceOn(const Object& track, Vec2 position, bool isVertical) {
    const Box box = Element::Of(track)->LocalBox();
    const Vec2 p = Vec2(track.ToLocal(position)) - box.low, size = box.Size();
    return isVertical ? p.y / std::max(size.y, 1.f) : p.x / std::max(size.x, 1.f);
}

void Scrollbar::OnPointerDown(PointerEvent& event) {
    Selectable::OnPointerDown(event);
    event.usesThreshold = false;
    const float part = Clamp(size, 0.05f, 1.f), at = PlaceOn(object, event.position, isVertical) - value * (1 - part);
    // A press on the knob keeps the point where it was caught, so nothing jumps; beside it, the
    // knob's middle comes to the pointer. With size 0.2 and value 0.5 the knob begins at 0.4: a
    // press at 0.45 grips at 0.05 and leaves 0.5, one at 0.9 grips at 0.1 and gives 1.
    grip_ = at >= 0 && at <= part ? at : part / 2;
    OnDrag(event);
}

void Scrollbar::OnDrag(PointerEvent& event) {
    const float part = Clamp(size, 0.05f, 1.f);
    // A knob as long as the track has nowhere to go, and the division would be by zero.
    if (IsInteractable() && part < 1) SetValue((PlaceOn(object, event.position, isVertical) - grip_) / (1 - part));
}

// ---- ScrollView

Vec2 ScrollView::Hidden() const {
    // Needs `content`; the callers ask for it first. Content smaller than the window counts as
    // nothing hidden, not as a negative amount.
    const Element& window = viewport ? *viewport : *Element::Of(object);
    const Vec2 more = content->Size() - window.Size();
    return {std::max(0.f, more.x), std::max(0.f, more.y)};
}

// The content hangs from the upper left corner: scrolled to the end it stands higher by what is hidden.
float ScrollView::VerticalPosition() const {
    const float hidden = content ? Hidden().y : 0;
    // 1 is the top and 0 the bottom: with 300 hidden and the content 75 up, this is 0.75. Where
    // nothing is hidden it is 1, which also avoids dividing by zero.
    return hidden <= 0 ? 1 : Clamp(1 - content->anchoredPosition.y / hidden, 0.f, 1.f);
}

void ScrollView::SetVerticalPosition(float position) {
    if (content) content->anchoredPosition.y = (1 - Clamp(position, 0.f, 1.f)) * Hidden().y;
}

void ScrollView::Move(Vec2 by) {
    if (!content) return;
    const Vec2 hidden = Hidden();
    // The two directions have opposite signs: the content goes up from 0 to what is hidden, but
    // left from 0 to minus that.
    if (scrollsVertically) content->anchoredPosition.y = Clamp(content->anchoredPosition.y + by.y, 0.f, hidden.y);
    if (scrollsHorizontally) content->anchoredPosition.x = Clamp(content->anchoredPosition.x + by.x, -hidden.x, 0.f);
}

void ScrollView::OnDrag(PointerEvent& event) {
    const float scale = object.Scale().x;
    // Brings the pointer's way into the object's own units: at scale 2 a drag of 10 moves the
    // content by 5.
    if (scale != 0) Move(event.delta / scale);
}

void ScrollView::OnScroll(PointerEvent& event) { Move({0, -event.scroll * wheelStep}); }

void ScrollView::Start() {
    if (verticalBar) verticalBar->listeners.push_back([self = Handle<ScrollView>(*this)](float value) { if (self) self->SetVerticalPosition(value); });
}

void ScrollView::AfterUpdate() {
    if (!content || !verticalBar) return;
    const float whole = content->Size().y, seen = whole - Hidden().y;
    // The size must be set before the value, which lays out the knob by it. Content 400 high with
    // 300 hidden gives 0.25.
    verticalBar->size = whole > 0 ? seen / whole : 1;
    // Quietly, or the bar's listener from Start would set the position that was just read from the
    // content.
    verticalBar->SetValueQuietly(VerticalPosition());
    verticalBar->object.SetActive(Hidden().y > 0);          // what fits has no bar
}

// ---- InputField

void InputField::SetText(std::string wanted) {
    text = std::move(wanted);
    // The caret counts bytes and must not stand beyond the new text.
    caret_ = std::min(caret_, text.size());
    Refresh();
    Fire(onValueChanged, *this);
}

// The key that opens a field is not typed into it.
static std::uint32_t openedInFrame = 0;

void InputField::Activate() {
    if (!IsInteractable()) return;
    isEditing_ = true;
    openedInFrame = Time::frameNumber;
    MoveCaretToEnd();
    Refresh();
}

void InputField::Deactivate() {
    // Switched off before anyone is told, so one editing ends once even if this is called again
    // from onEndEdit.
    if (!std::exchange(isEditing_, false)) return;
    Refresh();
    Fire(onEndEdit, *this);
}

bool InputField::Accepts(std::string_view typed) const {
    if (validation != Validation::Integer) return typed.find_first_of("\r\n\t") == typed.npos;
    // A minus is taken only by itself, at the very beginning and where none stands yet; all else
    // must be digits.
    return typed.find_first_not_of("0123456789") == typed.npos || (typed == "-" && caret_ == 0 && !text.starts_with('-'));
}

// By whole letters: one of them may take several bytes.
static std::size_t Before(const std::string& text, std::size_t at) {
    // Bytes of the form 10xxxxxx continue a letter and are stepped over: from the end of "aß",
    // byte 3, this goes past 2 to 1.
    while (at > 0 && (text[--at] & 0xC0) == 0x80) {}
    return at;
}
static std::size_t After(const std::string& text, std::size_t at) {
    // At the end this reads the closing zero of the std::string, which stops the loop.
    while (at < text.size() && (text[++at] & 0xC0) == 0x80) {}
    return std::min(at, text.size());
}
static int Letters(const std::string& text) { return int(std::count_if(text.begin(), text.end(), [](char c) { return (c & 0xC0) != 0x80; })); }

void InputField::Update() {
    if (!isEditing_) return;
    // Selecting something else ends the editing, before any key of this frame is taken.
    if (Interface::Selected() != Handle<Object>(object)) return Deactivate();
    if (openedInFrame == Time::frameNumber) return;
    const std::string before = text;
    for (const Keystroke& stroke : Input::Keystrokes()) {
        if (!stroke.text.empty()) {
            // A stroke goes in whole or not at all, and the later ones still get their turn. A
            // limit of 0 means none.
            if (!Accepts(stroke.text) || (characterLimit > 0 && Letters(text) + Letters(stroke.text) > characterLimit)) continue;
            text.insert(caret_, stroke.text);
            caret_ += stroke.text.size();
        }
        else if (stroke.key == Key::Backspace) { const std::size_t from = Before(text, caret_); text.erase(from, caret_ - from); caret_ = from; }
        else if (stroke.key == Key::Delete) text.erase(caret_, After(text, caret_) - caret_);
        else if (stroke.key == Key::LeftArrow) caret_ = Before(text, caret_);
        else if (stroke.key == Key::RightArrow) caret_ = After(text, caret_);
        else if (stroke.key == Key::Home) caret_ = 0;
        else if (stroke.key == Key::End) caret_ = text.size();
        else if (stroke.key == Key::Enter || stroke.key == Key::NumpadEnter || stroke.key == Key::Escape) { Deactivate(); break; }
    }
    Refresh();
    // Told once for all strokes of the frame. If Enter or Escape was among them, onEndEdit has
    // been fired already.
    if (text != before) Fire(onValueChanged, *this);
}

void InputField::Refresh() {
    if (placeholder) placeholder->SetEnabled(text.empty());
    if (!textLabel) return;
    // Real time keeps the caret blinking while game time stands still: seen for 0.6 of each
    // second.
    const bool isCaretSeen = isEditing_ && std::fmod(Time::real, 1.0) < 0.6;
    textLabel->text = text;
    // The bar goes into the label only, never into `text`.
    if (isCaretSeen) textLabel->text.insert(std::min(caret_, text.size()), "|");
}
