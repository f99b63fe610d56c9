/*
 * Follows input from the devices to the state that a program reads: InputEvents queues what
 * happens, a frame takes it over, and Input, its touches and its pads then tell what was pressed,
 * held or released. Events that would hide each other within one frame are spread over several, so
 * many tests step frame by frame. One test feeds SDL itself and lets InputDevices fill the queue;
 * the first compares the names of keys and codes, and the last checks which links Device opens.
 */
#include "tests/Stage.h"
#include "platform/Device.h"
#include "platform/InputDevices.h"
#include "platform/InputEvents.h"
#include "platform/Log.h"
#include "platform/Time.h"
#include <SDL2/SDL.h>

using Phase = Touch::Phase;

// Bindings are saved by code and captured by key: each must lead to the other by the rules that both lists of names follow.
TEST(Keys, TheTwoListsOfNamesFitTogether) {
    // Turns the name of a Key into that of its KeyCode. The table replaces whole names only, so
    // Enter becomes Return, while the beginnings are exchanged below: Digit5 becomes Alpha5.
    const auto renamed = [](std::string name) {
        const std::pair<std::string_view, std::string_view> whole[] = {{"Enter", "Return"}, {"LeftCtrl", "LeftControl"},
            {"RightCtrl", "RightControl"}, {"LeftMeta", "LeftCommand"}, {"RightMeta", "RightCommand"}, {"Backquote", "BackQuote"}};
        for (auto& [from, to] : whole) if (name == from) return std::string(to);
        if (name.starts_with("Digit")) name.replace(0, 5, "Alpha");
        if (name.starts_with("Numpad")) name.replace(0, 6, "Keypad");
        return name;
    };
    int withoutCode = 0;
    for (auto& [name, value] : ChoicesOf<Key>().names) {
        const Key key = Key(value);
        const KeyCode code = CodeOf(key);
        // Keys without a code cannot be compared, so they are counted, and the check after the
        // loop notices when their number changes.
        if (key != Key::None && code == KeyCode::None) { ++withoutCode; continue; }
        EXPECT_EQ(NameOf(code), renamed(std::string(name)));
        EXPECT_EQ(KeyOf(code), key) << name;
    }
    EXPECT_EQ(withoutCode, 2);
    // Several codes may lead to one key: RightMeta itself leads back to RightCommand, not to
    // RightWindows.
    EXPECT_EQ(KeyOf(KeyCode::RightWindows), Key::RightMeta);
    for (KeyCode other : {KeyCode::Mouse0, KeyCode::JoystickButton0, KeyCode::Joystick4Button19}) EXPECT_EQ(KeyOf(other), Key::None);
    // The codes run in blocks of 20 buttons, first the block without a number and then one for
    // each joystick, so joystick 3 begins 60 further on.
    EXPECT_EQ(int(KeyCode::Joystick3Button7), int(KeyCode::JoystickButton0) + 3 * 20 + 7);

    for (auto& [name, code] : std::initializer_list<std::pair<std::string_view, KeyCode>>{{"left", KeyCode::LeftArrow}, {"f9", KeyCode::F9},
        {"left shift", KeyCode::LeftShift}, {"joystick button 9", KeyCode::JoystickButton9}, {"W", KeyCode::W}, {"", KeyCode::None}, {"lid", KeyCode::None}})
        EXPECT_EQ(CodeNamed(name), code) << name;
}

TEST(Input, AKeyGoesDownAndUpInOneFrameEach) {
    Stage stage;
    const auto state = [](KeyCode code) { return std::tuple(Input::WasPressed(code), Input::IsHeld(code), Input::WasReleased(code)); };
    InputEvents::Press(KeyCode::W);
    EXPECT_FALSE(Input::IsHeld("w")) << "it counts from the next frame on";
    stage.Frames();
    EXPECT_EQ(state(KeyCode::W), std::tuple(true, true, false));
    InputEvents::Press(KeyCode::W);
    stage.Frames();
    EXPECT_EQ(state(KeyCode::W), std::tuple(false, true, false)) << "a repeat is no press";
    EXPECT_EQ(Input::Keystrokes().size(), 1u) << "but text fields hear it";

    Input::ResetAxes();
    // ResetAxes silences the codes until the next frame, while the Key still counts as held
    // because nobody has let it go.
    EXPECT_FALSE(Input::IsHeld(KeyCode::W));
    EXPECT_TRUE(Input::IsHeld(Key::W));
    stage.Frames();
    EXPECT_TRUE(Input::IsHeld(KeyCode::W));

    // Press and release fall into one frame, so both are reported and the key does not count as
    // held. Losing the focus releases W as well.
    InputEvents::Press(KeyCode::Space);
    InputEvents::Release(KeyCode::Space);
    InputEvents::Focus(false);
    stage.Frames();
    EXPECT_EQ(state(KeyCode::Space), std::tuple(true, false, true)) << "between two frames";
    EXPECT_EQ(state(KeyCode::W), std::tuple(false, false, true)) << "nobody holds keys of a window left behind";
    EXPECT_TRUE(Input::HasLostFocus());
}

TEST(Input, AQuickClickIsAPressAndThenARelease) {
    Stage stage;
    InputEvents::Click({100, 50});
    // The pointer moves on at once, but the queue holds the move back until press and release have
    // had a frame each, so both see the place of the click.
    InputEvents::MovePointer({300, 50});
    stage.Frames();
    EXPECT_TRUE(Input::WasPressed(KeyCode::Mouse0));
    EXPECT_FALSE(Input::WasReleased(KeyCode::Mouse0));
    EXPECT_EQ(Input::Pointer(), (Vec2{100, 50}));
    stage.Frames();
    EXPECT_TRUE(Input::WasReleased(KeyCode::Mouse0));
    EXPECT_EQ(Input::Pointer(), (Vec2{100, 50})) << "released where it was, not where the mouse went later";
    InputEvents::TurnWheel(-2);
    stage.Frames();
    EXPECT_EQ(Input::Pointer(), (Vec2{300, 50}));
    // The axis tells the way since the last frame, 300 - 100, and a step of the wheel counts 0.1;
    // without new events both are 0 again a frame later.
    EXPECT_EQ(Input::Axis("Mouse X"), 200);
    EXPECT_FLOAT_EQ(Input::Axis("Mouse ScrollWheel"), -0.2f);
    stage.Frames();
    EXPECT_EQ(Input::Axis("Mouse X"), 0);
    EXPECT_EQ(Input::Axis("Mouse ScrollWheel"), 0);
}

TEST(Input, FingersHavePhasesAndTheFirstIsThePointer) {
    Stage stage;
    const auto phases = [] {
        std::vector<Phase> all;
        for (const Touch& touch : Input::Touches()) all.push_back(touch.phase);
        return all;
    };
    InputEvents::Touch(7, {100, 100});
    InputEvents::Lift(7);
    stage.Frames();
    EXPECT_EQ(phases(), std::vector{Phase::Began}) << "a tap within one frame is still seen";
    EXPECT_TRUE(Input::WasPressed(KeyCode::Mouse0));
    // The pointer jumps to a finger that lands, and this jump must not look like a movement of the
    // mouse.
    EXPECT_EQ(Input::Axis("Mouse X"), 0);
    stage.Frames();
    EXPECT_EQ(phases(), std::vector{Phase::Ended});
    EXPECT_TRUE(Input::WasReleased(KeyCode::Mouse0));
    stage.Frames();
    EXPECT_TRUE(Input::Touches().empty());

    // Finger 8 lands 4 pixels from where finger 7 tapped just before and counts as a second tap;
    // finger 9 is too far away for that.
    InputEvents::Touch(8, {104, 100});
    InputEvents::Touch(9, {500, 100});
    InputEvents::Drag(8, {110, 100});
    stage.Frames(2);
    // The events take turns: finger 8 begins in the first frame, finger 9 in the second, and the
    // drag shows in the third.
    EXPECT_EQ(phases(), (std::vector{Phase::Stationary, Phase::Began}));
    EXPECT_EQ(Input::Touches()[0].taps, 2);
    EXPECT_EQ(Input::Touches()[1].taps, 1) << "quick, but elsewhere";
    stage.Frames();
    EXPECT_EQ(phases(), (std::vector{Phase::Moved, Phase::Stationary}));
    EXPECT_EQ(Input::Pointer(), (Vec2{110, 100}));
    InputEvents::Focus(false);
    stage.Frames();
    EXPECT_EQ(phases(), (std::vector{Phase::Canceled, Phase::Canceled}));

    Input::isMultiTouch = false;
    InputEvents::Touch(1, {});
    InputEvents::Touch(2, {50, 50});
    stage.Frames(2);
    EXPECT_EQ(phases(), std::vector{Phase::Stationary});
}

TEST(Input, PadsComeAndGo) {
    Stage stage;
    const auto one = InputEvents::Attach({"One"}), two = InputEvents::Attach({"Two"});
    InputEvents::Press(two, PadButton::Select);
    // Both ends of a stick's way are evened out: a tilt of about 0.1 counts as rest, and the -0.95
    // further down as fully tilted.
    InputEvents::Tilt(one, PadButton::LeftStick, {0.1f, 0.02f});
    stage.Frames();
    EXPECT_TRUE(Input::WasPressed(KeyCode::Joystick2Button6));
    EXPECT_TRUE(Input::IsHeld("joystick button 6"));
    EXPECT_FALSE(Input::IsHeld(KeyCode::Joystick1Button6));
    EXPECT_EQ(one->Tilt(PadButton::LeftStick), Vec2()) << "no stick rests quite in the middle";
    EXPECT_EQ(Input::CurrentPad(), two);

    // A number that has become free is given out again, an Id is not: Three becomes pad 1 as One
    // was, and Two keeps its 2.
    InputEvents::Detach(one);
    const auto three = InputEvents::Attach({"Three"});
    InputEvents::Tilt(two, PadButton::LeftStick, {0, -0.95f});
    stage.Frames();
    EXPECT_FALSE(one->IsAttached());
    EXPECT_EQ(one->About().name, "One");
    EXPECT_EQ(two->Number(), 2);
    EXPECT_EQ(three->Number(), 1);
    EXPECT_NE(three->Id(), one->Id());
    EXPECT_EQ(two->Tilt(PadButton::LeftStick), (Vec2{0, -1}));

    // A disabled pad lets go of what it held, here Select, and takes in no new press.
    two->Enable(false);
    InputEvents::Press(two, PadButton::South);
    stage.Frames();
    EXPECT_FALSE(two->IsHeld(PadButton::South) || two->IsHeld(PadButton::Select));
}

// SDL's own pads and events in place of real ones.
TEST(Input, TheDevicesAreHeardThroughSdl) {
    SDL_SetHint(SDL_HINT_JOYSTICK_ALLOW_BACKGROUND_EVENTS, "1");        // without a display nothing has the focus
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    ASSERT_EQ(SDL_InitSubSystem(SDL_INIT_VIDEO), 0) << SDL_GetError();
    SDL_Window* window = SDL_CreateWindow("", 0, 0, 320, 200, 0);
    {
        Stage stage;
        InputDevices::Begin();
        // Poll has to come first: it brings SDL's events into the queue, and the frame then makes
        // them count.
        const auto frame = [&] { InputDevices::Poll(); stage.Frames(); };

        Vec2 motors;
        SDL_VirtualJoystickDesc plan{};
        plan.version = SDL_VIRTUAL_JOYSTICK_DESC_VERSION;
        plan.type = SDL_JOYSTICK_TYPE_GAMECONTROLLER;
        plan.naxes = SDL_CONTROLLER_AXIS_MAX;
        plan.nbuttons = SDL_CONTROLLER_BUTTON_MAX;
        plan.vendor_id = 0x045e;
        plan.product_id = 0x028e;
        plan.name = "Old Faithful";
        plan.userdata = &motors;
        // SDL hands back the userdata set above, so the strengths land in motors, where a full 1
        // arrives as 65535. Returning 0 tells SDL that it worked.
        plan.Rumble = [](void* to, Uint16 low, Uint16 high) { *static_cast<Vec2*>(to) = {float(low), float(high)}; return 0; };
        const int index = SDL_JoystickAttachVirtualEx(&plan);
        frame();
        ASSERT_EQ(Input::Pads().size(), 1u);
        const std::shared_ptr<Pad> pad = Input::CurrentPad();
        SDL_Joystick* hands = SDL_JoystickOpen(index);

        SDL_JoystickSetVirtualButton(hands, SDL_CONTROLLER_BUTTON_Y, 1);
        // SDL's vertical axis grows downwards, so -32768 is fully up and arrives as +1.
        SDL_JoystickSetVirtualAxis(hands, SDL_CONTROLLER_AXIS_LEFTY, -32768);
        SDL_JoystickSetVirtualAxis(hands, SDL_CONTROLLER_AXIS_TRIGGERLEFT, 32767);
        frame();
        EXPECT_TRUE(pad->WasPressed(PadButton::North));
        EXPECT_EQ(pad->Tilt(PadButton::LeftStick), (Vec2{0, 1}));
        EXPECT_EQ(pad->Pressure(PadButton::LeftTrigger), 1);
        pad->Rumble(0, 1);
        EXPECT_EQ(motors, (Vec2{0, 65535}));

        const auto push = [](auto fill) { SDL_Event event{}; fill(event); SDL_PushEvent(&event); };
        // SDL_Event is a union, so assigning the whole button member sets the type in it back to
        // 0; it has to be written again afterwards.
        push([&](SDL_Event& e) { e.type = SDL_MOUSEBUTTONDOWN; e.button = {.windowID = SDL_GetWindowID(window), .button = SDL_BUTTON_RIGHT, .state = SDL_PRESSED, .x = 10, .y = 0}; e.button.type = SDL_MOUSEBUTTONDOWN; });
        push([](SDL_Event& e) { e.key.type = SDL_KEYDOWN; e.key.state = SDL_PRESSED; e.key.keysym.scancode = SDL_SCANCODE_LCTRL; });
        SDL_JoystickDetachVirtual(index);
        frame();
        EXPECT_TRUE(Input::WasPressed(KeyCode::Mouse1));
        // SDL counts rows from the top and Input from the bottom: row 0 of a window 200 high
        // becomes 199.
        EXPECT_EQ(Input::Pointer(), (Vec2{10, 199}));
        EXPECT_TRUE(Input::IsHeld(KeyCode::LeftControl));
        EXPECT_FALSE(pad->IsAttached());
        EXPECT_TRUE(pad->WasReleased(PadButton::North));
        EXPECT_EQ(Input::LabelOf(Key::Slash), "/");
        SDL_JoystickClose(hands);
        InputDevices::End();
    }
    SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

TEST(Device, OpensOnlyPagesAndMails) {
    Stage stage;
    Log::Collector log;
    std::string opened;
    Device::services = Device::Services{.openLink = [&](const std::string& link) { opened = link; }};
    for (const char* bad : {"file:///etc/passwd", "javascript:alert(1)", "/usr/bin/lid", "", "https", "mailto:"}) EXPECT_FALSE(Device::OpenLink(bad)) << bad;
    EXPECT_EQ(opened, "");
    EXPECT_TRUE(Device::OpenLink("HTTPS://example.org/a?b=c#d"));
    EXPECT_EQ(opened, "HTTPS://example.org/a?b=c#d");
    EXPECT_TRUE(Device::OpenLink("mailto:us@example.org?body=Two words\n\"ä\""));
    // The blank, the line break, the quotes and the two UTF-8 bytes of the umlaut are encoded,
    // while the signs that shape the link, such as ? and =, stay.
    EXPECT_EQ(opened, "mailto:us@example.org?body=Two%20words%0A%22%C3%A4%22");
    // InLink is stricter, since its text is to be one value within a link: an & left as it is
    // would begin a further field.
    EXPECT_EQ(Device::InLink("a&attach=b"), "a%26attach%3Db");
}
