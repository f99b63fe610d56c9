/*
 * Sends made-up pad, pointer and keyboard events into a small game and checks what the input code
 * turns them into: steps of the leader, button states, a stick on the screen and key bindings. The
 * fixture attaches one pad and keeps references into its game. Events count only after frames have
 * run, so most checks follow a call of game.Frames.
 */
#include "tests/Game.h"
#include "core/Services.h"
#include "input/FixedJoystick.h"
#include "platform/InputEvents.h"
#include "input/KeyMapperController.h"
#include "input/UIJoystickController.h"
#include "platform/Element.h"
#include "platform/Interface.h"
#include "platform/Preferences.h"

namespace {

// The order of the members matters: the references are bound to parts of game, so game has to be
// made first.
struct Pads : testing::Test {
    Game game;
    EntityStats& kara = game.AddHero("Kara");
    PlayerController& leader = game.AddLeader({2, 3});
    KeyMapperController& state = *game.tracker.keyMapperController;
    std::shared_ptr<Pad> pad = InputEvents::Attach();
    Vec2 Place() const { return leader.object.Position(); }
};

TEST_F(Pads, WalkTheLeader) {
    game.Frames(2);
    InputEvents::Tilt(pad, PadButton::LeftStick, {1, 0});
    // From {2, 3}, 22 frames to the right take the leader about one tile, to x = 3, while y stays
    // exactly 3.
    game.Frames(22);
    EXPECT_NEAR(Place().x, 3, 0.11f);
    EXPECT_EQ(Place().y, 3);
    EXPECT_EQ(state.gpadHorizontal, 1);
    InputEvents::Tilt(pad, PadButton::LeftStick, {0, 0});
    game.Frames(2);
    const Vec2 stopped = Place();
    EXPECT_FALSE(leader.currentlyMoving);
    game.Frames(10);
    EXPECT_EQ(Place(), stopped);

    InputEvents::Press(pad, PadButton::North);
    InputEvents::Tilt(pad, PadButton::LeftStick, {-1, 0});
    game.Frames(10);
    EXPECT_EQ(Place(), stopped) << "with the north button held the stick means something else";
}

// A watcher sees each press and each release in exactly one frame.
struct Watcher : Component {
    DESCRIBED(Watcher)
    int presses = 0, releases = 0;
    void Update() override {
        const KeyMapperController& state = Keys();
        // Index 0 is counted as the press and index 2 as the release; index 1 is what the test
        // below reads while the button is held.
        presses += state.gpadSouth[0];
        releases += state.gpadSouth[2];
    }
};
DESCRIBE(Watcher);

TEST_F(Pads, BelongToWhoeverPressesFirst) {
    const Watcher& seen = game.Add<Watcher>();
    const std::shared_ptr<Pad> other = InputEvents::Attach();
    game.Frames(2);
    // A press of the stick on the second pad comes first and still does not claim the game: the
    // South button of the first pad is heard afterwards.
    InputEvents::Press(other, PadButton::LeftStick);
    game.Frames(2);
    InputEvents::Press(pad, PadButton::South);
    game.Frames(5);
    EXPECT_TRUE(state.gpadSouth[1]);
    InputEvents::Release(pad, PadButton::South);
    InputEvents::Press(other, PadButton::East);
    game.Frames(5);
    EXPECT_EQ(seen.presses, 1);
    EXPECT_EQ(seen.releases, 1);
    EXPECT_FALSE(state.gpadEast[1]) << "the second pad is not heard";
    InputEvents::Detach(pad);
    game.Frames(1);
    InputEvents::Press(other, PadButton::South);
    game.Frames(2);
    EXPECT_EQ(seen.presses, 2) << "once the first is unplugged";
}

TEST_F(Pads, HaveARivalOnTheScreen) {
    FixedJoystick& stick = *leader.fixedJoystick;
    const Handle<Object> canvas = Object::Make("canvas");
    canvas->Add<Canvas>();
    Element& knob = game.Add<Element>("knob", canvas);
    stick.object.SetParent(canvas);
    stick.handle = knob;
    // With a background 200 wide, a finger 50 from the centre gives 50 / 200 = 0.25, and the knob
    // moves 0.25 of 100, which is 25. At 300 the input stops at 1 and the knob at 100, but
    // direction keeps the full distance.
    stick.background->SetSize({200, 200});
    game.variables.dragThreshold = 20;
    game.ui.canvasScale = canvas->Get<Canvas>()->ScaleFactor();
    const Vec2 centre = stick.object.Position();

    Interface::SendPointerDown(stick.object, centre);
    // While the stick is held the threshold is 3, and letting go brings back the 20 set above.
    EXPECT_EQ(*Interface::dragThreshold, 3);
    for (const auto& [finger, input, offset] : {std::tuple(Vec2{50, 0}, Vec2{0.25f, 0}, Vec2{25, 0}), {Vec2{0, 300}, Vec2{0, 1}, Vec2{0, 100}}}) {
        PointerEvent drag;
        drag.position = centre + finger;
        stick.OnDrag(drag);
        EXPECT_EQ(stick.input, input);
        EXPECT_EQ(knob.anchoredPosition, offset);
        EXPECT_EQ(stick.direction, finger);
    }
    Interface::SendPointerUp(stick.object, centre);
    EXPECT_EQ(knob.anchoredPosition, Vec2());
    EXPECT_EQ(*Interface::dragThreshold, 20);
}

TEST_F(Pads, AndKeysCanBeBoundAnew) {
    EXPECT_EQ(KeyMapperController::GetKeyboardDisplayName(KeyCode::None), "---");
    EXPECT_EQ(KeyMapperController::GetKeyboardDisplayName(KeyCode::Joystick1Button2), "Joystick1Button2");
    EXPECT_EQ(KeyMapperController::GetKeyboardDisplayName(KeyCode::RightShift), "Shift (R)");
    InputEvents::ChangeKeyboard(true, {{Key::Q, "A"}, {Key::RightAlt, "AltGr"}});
    game.Frames(1);
    EXPECT_EQ(KeyMapperController::GetKeyboardDisplayName(KeyCode::Q), "A");
    EXPECT_EQ(KeyMapperController::GetKeyboardDisplayName(KeyCode::RightAlt), "AltGr");

    state.campKey = KeyCode::G;
    state.SetPlayerPrefs();
    // A name that is no key must not be taken over: the map falls back to M, while the camp key
    // comes back as the G that was saved.
    Preferences::SetText("mapKey", "no key at all");
    KeyMapperController& next = game.Add<KeyMapperController>();
    next.StartKeyBindings();
    EXPECT_EQ(next.campKey, KeyCode::G);
    EXPECT_EQ(next.mapKey, KeyCode::M);
    EXPECT_EQ(next.joyB7, KeyCode::Joystick1Button7);
}

} // namespace
