/*
 * Builds small trees of widgets on a canvas of 1280 by 720 and uses them as a player would.
 * InputEvents takes the pointer, finger and key events, and the stage.Frames that follow let the
 * widgets act on them. The outcome is read from listeners, from Ear, which writes down what a
 * Binding calls, or from the widgets' own state. A check made before those frames would still see
 * the old state.
 */
#include "tests/Stage.h"
#include "platform/DebugPanel.h"
#include "platform/Input.h"
#include "platform/InputEvents.h"
#include "platform/Label.h"
#include "platform/Widgets.h"

namespace {

struct Ear : Component {
    DESCRIBED(Ear)
    std::string heard;
    // Writes the selected object's name, or a dash for none, which shows whether the selection was
    // made before the call.
    void Hear() { heard += Interface::Selected() ? Interface::Selected()->name + " " : "- "; }
    void HearWord(std::string word) { heard += word + " "; }
    void HearWho(Handle<Object> who) { heard += who->name + " "; }
};
DESCRIBE(Ear, Hear, HearWord, HearWho);

Ref<Binding> Calling(const char* operation, std::string with = "") { Ref<Binding> b = New<Binding>(); b->call = operation; b->with = with; return b; }

struct WidgetTest : testing::Test {
    Stage stage;
    Handle<Object> root = Object::Make("canvas");
    // The canvas is fitted before a widget is placed, with a reference size equal to the usual
    // Screen, so that widget places and pointer places are the same numbers.
    WidgetTest() { root->Add<Element>(); Handle<Canvas> canvas = root->Add<Canvas>(); canvas->referenceResolution = {1280, 720}; canvas->Fit(); }

    template <class T> T& Make(const char* name, Vec2 place, Vec2 size, Handle<Object> parent = {}) {
        Handle<Object> object = Object::Make(name, parent ? parent : root);
        Handle<Element> element = object->Add<Element>();
        element->sizeDelta = size;
        object->SetPosition(place);
        // A widget that draws nothing itself gets an Image, so that there is something on the
        // canvas for the pointer to meet.
        if constexpr (!std::is_base_of_v<Graphic, T>) object->Add<Image>();
        return *object->Add<T>();
    }
    // Several frames, so that the press, the release and what they call are all done when it
    // returns.
    void Click(Vec2 place) { InputEvents::Click(place); stage.Frames(4); }
};

TEST_F(WidgetTest, APressSelectsFirstThenCalls) {
    Button& button = Make<Button>("open", {200, 100}, {100, 40});
    Ear& ear = *button.object.Add<Ear>();
    Ref<Binding> who = Calling("Ear.HearWho");
    who->withObject = button.object;
    // A call may name its component or leave it out. They run in order, and the first word is
    // "open" only because the press has already selected the button.
    button.onClick = {Calling("Hear"), Calling("Ear.HearWord", "gold"), who};
    Click({210, 95});
    EXPECT_EQ(ear.heard, "open gold open ");
    EXPECT_TRUE(Interface::IsPointerOver());
    button.interactable = false;
    Click({210, 95});
    Interface::Submit(button.object);
    EXPECT_EQ(ear.heard, "open gold open ") << "what cannot be used calls nothing";
    Click({600, 600});
    EXPECT_FALSE(Interface::Selected()) << "a press beside everything selects nothing";
}

TEST_F(WidgetTest, WhatLiesInFrontTakesThePointer) {
    Button& below = Make<Button>("below", {200, 100}, {100, 40});
    Button& above = Make<Button>("above", {220, 100}, {100, 40});
    int pressed = 0;
    below.listeners.push_back([&] { ++pressed; });
    // The buttons cover x 150 to 250 and 170 to 270, so both lie under 210. The later sibling is
    // in front and takes the click, though it has no listener.
    Click({210, 100});
    EXPECT_EQ(pressed, 0);
    above.object.Add<ElementGroup>()->blocksPointer = false;
    Click({210, 100});
    EXPECT_EQ(pressed, 1) << "a group may let the pointer through";
    // Now nothing in front holds the pointer back from the lower button, so only the disabled
    // Canvas can keep the count at 1.
    above.object.SetSiblingIndex(0);
    root->Get<Canvas>()->SetEnabled(false);
    Click({210, 100});
    EXPECT_EQ(pressed, 1);
}

TEST_F(WidgetTest, SlidersTellOfChangesButNotOfTheirListenersOwn) {
    Slider& slider = Make<Slider>("volume", {300, 300}, {200, 20});
    slider.maxValue = 10;
    int told = 0;
    // The listener sets the slider again from within its own call. That inner change must be kept
    // but not told, or told would rise beyond 1 and the two could call each other without end.
    slider.listeners.push_back([&](float value) { ++told; slider.SetValue(HalfEven(value)); });
    slider.SetValue(3.4f);
    EXPECT_EQ(slider.value, 3);
    EXPECT_EQ(told, 1);
    // A quiet change is still clamped to maxValue, so 99 becomes 10.
    slider.SetValueQuietly(99);
    EXPECT_EQ(slider.value, 10);
    EXPECT_EQ(told, 1);
    // The slider spans x 200 to 400. At 210 the value is 0.5, which the listener rounds to the
    // even 0; at 350 it is 7.5 and becomes 8.
    InputEvents::MovePointer({210, 300}); InputEvents::Press(KeyCode::Mouse0); stage.Frames(3);
    EXPECT_EQ(slider.value, 0);
    InputEvents::MovePointer({350, 300}); stage.Frames(2);
    EXPECT_EQ(slider.value, 8) << "dragged at once, without a threshold";
    InputEvents::Release(KeyCode::Mouse0); stage.Frames(2);
}

TEST_F(WidgetTest, AnOpenDropdownIsARealTree) {
    Dropdown& menu = Make<Dropdown>("menu", {300, 500}, {200, 30});
    for (const char* text : {"Walk", "Run"}) { Ref<DropdownOption> o = New<DropdownOption>(); o->text = text; menu.options.Add(o); }
    // The pattern of the list: Template holds Viewport, which holds Content, which holds one Item.
    // It is switched off, since it serves only to be copied.
    Image& pattern = Make<Image>("Template", {300, 440}, {200, 90}, menu.object);
    Image& window = Make<Image>("Viewport", {300, 440}, {200, 90}, pattern.object);
    Image& rows = Make<Image>("Content", {300, 440}, {200, 90}, window.object);
    rows.object.Add<LayoutGroup>();
    Make<Toggle>("Item", {300, 440}, {200, 30}, rows.object);
    pattern.object.SetActive(false);
    // No option has the index -1, so a 1 later on proves that the listener was called.
    int chosen = -1;
    menu.listeners.push_back([&](int value) { chosen = value; });
    menu.SetValueQuietly(7);
    EXPECT_EQ(menu.object.ChildCount(), 1);
    Click({300, 500});
    // The open list is a second child beside the Template. Going down through its Viewport to its
    // Content finds three rows: the inactive pattern row and one for each option.
    ASSERT_EQ(menu.object.ChildCount(), 2);
    Handle<Object> list = menu.object.Child(1)->Child(0)->Child(0);
    EXPECT_EQ(list->ChildCount(), 3);
    EXPECT_FALSE(list->Child(0)->IsActive());
    EXPECT_EQ(list->Child(2)->name, "Item 1: Run");
    // As the last child of the root it lies in front of the other widgets there and catches a
    // press beside the list.
    EXPECT_EQ(root->Child(root->ChildCount() - 1)->name, "Blocker");
    Click(list->Child(2)->Position());
    EXPECT_EQ(chosen, 1);
    EXPECT_EQ(menu.object.ChildCount(), 1);
    menu.Show(); stage.Frames();
    Click({900, 100});
    EXPECT_FALSE(menu.IsOpen()) << "a press beside it closes it";
    EXPECT_EQ(menu.value, 1);
}

TEST_F(WidgetTest, DragsBeginAtTheThresholdAndAreNoClicks) {
    ScrollView& view = Make<ScrollView>("list", {400, 400}, {200, 100});
    Image& content = Make<Image>("content", {400, 400}, {200, 300}, view.object);
    view.content = content.object.Get<Element>();
    // Content hangs from the upper edge of the view. The row is placed only after this, so that it
    // really lies at (400, 420) when the press comes.
    view.content->anchorMin = {0, 1}; view.content->anchorMax = {1, 1}; view.content->pivot = {0, 1};
    view.content->anchoredPosition = {0, 0}; view.content->sizeDelta = {0, 300};
    Button& row = Make<Button>("row", {400, 420}, {200, 30}, content.object);
    int pressed = 0;
    row.listeners.push_back([&] { ++pressed; });
    EXPECT_EQ(view.VerticalPosition(), 1);
    InputEvents::MovePointer({400, 420}); InputEvents::Press(KeyCode::Mouse0); stage.Frames(2);
    // Five pixels are still below the threshold, so the list rests.
    InputEvents::MovePointer({400, 425}); stage.Frames(2);
    EXPECT_EQ(view.VerticalPosition(), 1);
    // Content is 300 high in a view of 100, which leaves 200 to scroll. A drag of 100 takes the
    // position from 1 to about 0.5; the limit of 0.6 leaves room for what the threshold may
    // swallow.
    InputEvents::MovePointer({400, 520}); stage.Frames(2);
    InputEvents::Release(KeyCode::Mouse0); stage.Frames(2);
    EXPECT_LT(view.VerticalPosition(), 0.6f);
    EXPECT_EQ(pressed, 0);
    // The wheel turns far beyond the top, and the position stops at 1.
    InputEvents::TurnWheel(100); stage.Frames(2);
    EXPECT_EQ(view.VerticalPosition(), 1);
}

TEST_F(WidgetTest, TextIsTypedWhereItWasClicked) {
    InputField& name = Make<InputField>("name", {300, 300}, {200, 30});
    Click({300, 300});
    EXPECT_TRUE(name.IsActivated());
    InputEvents::Type("Zé"); InputEvents::Type("x"); stage.Frames();
    InputEvents::Press(Key::Backspace); InputEvents::Release(Key::Backspace); stage.Frames();
    EXPECT_EQ(name.text, "Zé");
    InputEvents::Press(Key::Backspace); InputEvents::Release(Key::Backspace); stage.Frames();
    EXPECT_EQ(name.text, "Z") << "whole letters, not bytes";
    name.validation = InputField::Validation::Integer;
    name.SetText("");
    // A piece with a wrong letter is refused whole. Were only the a dropped, the text would end as
    // "1212".
    InputEvents::Type("1a2"); InputEvents::Type("12"); stage.Frames();
    EXPECT_EQ(name.text, "12");
    InputEvents::Press(Key::Enter); stage.Frames();
    EXPECT_FALSE(name.IsActivated());
}

TEST_F(WidgetTest, KeysMoveTheSelection) {
    Make<Button>("a", {100, 300}, {50, 30});
    Make<Button>("b", {200, 310}, {50, 30});
    Button& far = Make<Button>("c", {100, 100}, {50, 30});
    int pressed = 0;
    far.listeners.push_back([&] { ++pressed; });
    Interface::Select(root->Child("a"));
    // A frame lies between press and release, so that the key is seen going down and coming up.
    const auto press = [&](Key key) { InputEvents::Press(key); stage.Frames(); InputEvents::Release(key); stage.Frames(); };
    // The next button need not lie exactly on the line: b is 10 higher than a, and c lies to the
    // left of b as well as below it.
    press(Key::RightArrow);
    EXPECT_EQ(Interface::Selected()->name, "b");
    press(Key::DownArrow);
    EXPECT_EQ(Interface::Selected()->name, "c");
    press(Key::Enter);
    EXPECT_EQ(pressed, 1);
    Interface::isNavigationOn = false;
    press(Key::UpArrow);
    EXPECT_EQ(Interface::Selected()->name, "c");
}

TEST_F(WidgetTest, AFingerIsAPointerOfItsOwn) {
    Button& left = Make<Button>("left", {100, 300}, {50, 30});
    Slider& right = Make<Slider>("right", {500, 300}, {200, 30});
    int pressed = 0;
    left.listeners.push_back([&] { ++pressed; });
    InputEvents::Touch(1, {420, 300}); stage.Frames(2);
    InputEvents::Touch(2, {100, 300}); stage.Frames(2);
    // The second finger is still down on the button while the first drags. The slider spans x 400
    // to 600, so 550 gives 0.75, and the button's press must still count when its finger lifts.
    InputEvents::Drag(1, {550, 300}); stage.Frames(2);
    InputEvents::Lift(2); stage.Frames(2);
    EXPECT_EQ(pressed, 1);
    EXPECT_FLOAT_EQ(right.value, 0.75f);
    InputEvents::Lift(1); stage.Frames(2);
}

struct Panels : Component {
    DESCRIBED(Panels)
    int pressed = 0;
    bool isOn = false;
    void OnDebugPanel() override {
        DebugPanel::Begin({20, 20}, 200);
        DebugPanel::Say("Monsters: 3");
        // Press answers true in just one frame of a click, so the four frames of Click add 1, not
        // more.
        if (DebugPanel::Press("Kill them")) ++pressed;
        isOn = DebugPanel::Switch("Always", isOn);
        DebugPanel::End();
    }
};
DESCRIBE(Panels);

TEST_F(WidgetTest, DebugPanelsAnswerInTheFrameThatTellsThem) {
    Panels& panels = stage.Add<Panels>();
    // The panel is placed from the top of the screen but the pointer counts from the bottom, hence
    // the 720 minus the rest: 660 for the button and 634 for the switch, 26 lower.
    Click({100, 720 - 20 - 8 - 22 - 10});
    EXPECT_EQ(panels.pressed, 1);
    Click({100, 720 - 20 - 8 - 22 - 26 - 10});
    EXPECT_TRUE(panels.isOn);
    panels.SetEnabled(false);
    // The pieces are told anew in a frame, so one frame without the component empties them.
    stage.Frames();
    EXPECT_TRUE(DebugPanel::Pieces().empty());
}

} // namespace
