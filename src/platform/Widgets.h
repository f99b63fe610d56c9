#pragma once
#include "platform/Binding.h"
#include "platform/Graphic.h"
#include "platform/Interface.h"

class Label;

// ---- What can be selected and used

class Selectable : public Component {
    DESCRIBED(Selectable)
    FIELD(bool, interactable, true);
    FIELD(Handle<Graphic>, targetGraphic);          // shows the colours below; none: the first graphic of this object
    FIELD(Color, normalColor);
    FIELD(Color, highlightedColor, Color{1, 0.95f, 0.8f, 1});
    FIELD(Color, pressedColor, Color{0.75f, 0.7f, 0.6f, 1});
    FIELD(Color, disabledColor, Color{0.6f, 0.6f, 0.6f, 0.6f});
    FIELD(Handle<Object>, up);                      // where the arrow keys lead; none: the nearest that way
    FIELD(Handle<Object>, down);
    FIELD(Handle<Object>, left);
    FIELD(Handle<Object>, right);

    bool IsInteractable() const;                    // and so are the groups that it is in
    void OnPointerDown(PointerEvent&) override { isPressed_ = true; }
    void OnPointerUp(PointerEvent&) override { isPressed_ = false; }
    void OnPointerEnter(PointerEvent&) override { isHovered_ = true; }
    void OnPointerExit(PointerEvent&) override { isHovered_ = false; }
    void AfterUpdate() override;
    void Disabled() override { isPressed_ = isHovered_ = false; }

private:
    bool isPressed_ = false, isHovered_ = false;
};

class Button : public Selectable {
    DESCRIBED(Button, Selectable)
    FIELD(List<Ref<Binding>>, onClick, newList);
    std::vector<std::function<void()>> listeners;   // added by code, called after those of the content
    void Press();                                   // if it is interactable
    void OnPointerClick(PointerEvent& event) override;
    void OnSubmit() override { Press(); }
};

// ---- Widgets with a value. Code writes it with Set…, which tells the listeners of a change as a press does, or with
// Set…Quietly. What a listener writes back into the widget that called it is taken quietly.

class Toggle : public Selectable {
    DESCRIBED(Toggle, Selectable)
    FIELD(bool, isOn, false);
    FIELD(Handle<Graphic>, mark);                   // seen while it is on
    FIELD(Handle<Object>, group);                   // of the toggles that share one, at most one is on
    FIELD(List<Ref<Binding>>, onValueChanged, newList);
    std::vector<std::function<void(bool)>> listeners;
    void SetOn(bool on);
    void SetOnQuietly(bool on);
    void OnPointerClick(PointerEvent& event) override;
    void OnSubmit() override;
    void Enabled() override { SetOnQuietly(isOn); }
private:
    bool isTelling_ = false;
};

class Slider : public Selectable {
    DESCRIBED(Slider, Selectable)
    FIELD(float, minValue, 0);
    FIELD(float, maxValue, 1);
    FIELD(float, value, 0);                         // always within the range once it was set
    FIELD(bool, wholeNumbers, false);
    FIELD(bool, isVertical, false);
    FIELD(Handle<Element>, fill);                   // stretched from the beginning up to the value
    FIELD(Handle<Element>, knob);                   // stands at the value
    FIELD(List<Ref<Binding>>, onValueChanged, newList);
    std::vector<std::function<void(float)>> listeners;
    void SetValue(float value);
    void SetValueQuietly(float value);
    float NormalizedValue() const;
    void OnPointerDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override { Follow(event); }
    void Enabled() override { SetValueQuietly(value); }
private:
    void Follow(const PointerEvent& event);
    bool isTelling_ = false;
};

class DropdownOption : public Record {
    DESCRIBED(DropdownOption)
    FIELD(std::string, text);
    FIELD(Ref<Sprite>, image);
};

// Closed, its object has one child: the hidden template of the list. Open, a copy of that is child 1; under the first child
// of its first child stand the rows: row 0 is the template's own, hidden, and option n is row n + 1. Values beyond the
// options are kept: they mean that nothing is chosen.
class Dropdown : public Selectable {
    DESCRIBED(Dropdown, Selectable)
    FIELD(List<Ref<DropdownOption>>, options, newList);
    FIELD(int, value, 0);
    FIELD(Handle<Label>, caption);
    FIELD(Handle<Image>, captionImage);
    FIELD(List<Ref<Binding>>, onValueChanged, newList);
    std::vector<std::function<void(int)>> listeners;
    void SetValue(int value);
    void SetValueQuietly(int value);
    void RefreshShownValue();
    void Show();
    void Hide();
    bool IsOpen() const { return bool(list_); }
    void OnPointerClick(PointerEvent& event) override;
    void OnSubmit() override;
    void Enabled() override { RefreshShownValue(); }
    void Disabled() override;
private:
    void Choose(int option);
    Handle<Object> list_, blocker_;
    bool isTelling_ = false;
};

class Scrollbar : public Selectable {
    DESCRIBED(Scrollbar, Selectable)
    FIELD(float, value, 1);                         // 0 is the end, 1 the beginning
    FIELD(float, size, 0.2f);                       // of the knob, as a part of the whole
    FIELD(bool, isVertical, true);
    FIELD(Handle<Element>, knob);
    std::vector<std::function<void(float)>> listeners;
    void SetValue(float value);
    void SetValueQuietly(float value);
    void OnPointerDown(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void Enabled() override { SetValueQuietly(value); }
private:
    float grip_ = 0;                                // where on the knob the pointer holds it
};

// Shows a part of its content, which may be larger than itself. Normalised positions run from 0, the end, to 1, the beginning.
class ScrollView : public Component {
    DESCRIBED(ScrollView)
    FIELD(Handle<Element>, content);
    FIELD(Handle<Element>, viewport);               // none: its own element
    FIELD(Handle<Scrollbar>, verticalBar);
    FIELD(bool, scrollsVertically, true);
    FIELD(bool, scrollsHorizontally, false);
    FIELD(float, wheelStep, 40);                    // units for each notch
    float VerticalPosition() const;
    void SetVerticalPosition(float position);
    void OnBeginDrag(PointerEvent&) override {}
    void OnDrag(PointerEvent& event) override;
    void OnScroll(PointerEvent& event) override;
    void Start() override;
    void AfterUpdate() override;
private:
    void Move(Vec2 by);
    Vec2 Hidden() const;                            // how much larger the content is
};

class InputField : public Selectable {
    DESCRIBED(InputField, Selectable)
    enum class Validation { None, Integer };
    FIELD(std::string, text);
    FIELD(Handle<Label>, textLabel);
    FIELD(Handle<Label>, placeholder);              // seen while there is no text
    FIELD(Validation, validation, Validation::None);
    FIELD(int, characterLimit, 0);                  // 0: none
    FIELD(List<Ref<Binding>>, onValueChanged, newList);
    FIELD(List<Ref<Binding>>, onEndEdit, newList);
    void SetText(std::string text);
    void Activate();                                // the keys are typed into it from now on
    void Deactivate();
    bool IsActivated() const { return isEditing_; }
    void MoveCaretToEnd() { caret_ = text.size(); }
    void OnPointerClick(PointerEvent&) override { Activate(); }
    void OnSubmit() override { Activate(); }
    void Update() override;
    void Enabled() override { Refresh(); }
    void Disabled() override { isEditing_ = false; }
private:
    void Refresh();
    bool Accepts(std::string_view typed) const;
    std::size_t caret_ = 0;                         // in bytes
    bool isEditing_ = false;
};
