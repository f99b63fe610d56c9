/*
 * Checks how an ActionMap turns raw input into notices of started, performed and cancelled. Hands
 * builds a map from a JSON plan, attaches two pads with different layouts and records what each
 * action reports; the tests feed InputEvents, run a frame and compare the record. They cover
 * buttons, sticks, keys and composites, switching the map off, detaching a pad, and overriding
 * bindings. Input takes effect when the stage advances, so the order of events within a frame
 * matters too.
 */
#include "tests/Stage.h"
#include "platform/Actions.h"
#include "platform/InputEvents.h"

using Notice = ActionNotice::Phase;

namespace {

// Bindings may be plain paths or objects with groups, processors or parts. Walk joins a stick with
// four keys in mode=1, and the diagonal of its keys stays (1, 1); DPad is normalized to about
// 0.7071 on each axis. One part of DPad names a device that these tests never attach, which must
// do no harm.
constexpr const char* plan = R"json({"name": "Hands",
    "schemes": [{"name": "Pads", "group": "Pads", "device": "<Gamepad>"}],
    "actions": [
    {"name": "Confirm", "bindings": [{"path": "<Gamepad>/buttonSouth", "groups": "Pads;Others"}]},
    {"name": "Select", "processors": "NormalizeVector2", "bindings": ["<Gamepad>/select", "<DualSenseGamepadHID>/touchpadButton"]},
    {"name": "Trigger", "type": "Value", "control": "Axis", "processors": "Normalize(max=1)", "bindings": ["<Gamepad>/leftTrigger"]},
    {"name": "Walk", "type": "Value", "control": "Vector2", "bindings": ["<Gamepad>/leftStick", {"name": "2D Vector", "path": "2DVector(mode=1)",
        "parts": {"up": ["<Keyboard>/w"], "down": ["<Keyboard>/s"], "left": ["<Keyboard>/a"], "right": ["<Keyboard>/d"]}}]},
    {"name": "DPad", "type": "Value", "control": "Vector2", "processors": "NormalizeVector2", "bindings": [{"path": "2DVector",
        "parts": {"up": ["<Gamepad>/dpad/up", "<Unheard>/hat/up"], "down": ["<Gamepad>/dpad/down"], "left": ["<Gamepad>/dpad/left"], "right": ["<Gamepad>/dpad/right"]}}]},
    {"name": "Look", "type": "Value", "control": "Vector2", "processors": "NormalizeVector2", "bindings": [{"path": "2DVector",
        "processors": "InvertVector2(invertX=false)",
        "parts": {"up": ["<Gamepad>/rightStick/up"], "down": ["<Gamepad>/rightStick/down"], "left": ["<Gamepad>/rightStick/left"], "right": ["<Gamepad>/rightStick/right"]}}]}
    ]})json";

// The subscriptions keep the address of this object and of its actions, so it must stay where it
// was built, and the list of actions must not be rearranged.
struct Hands {
    Stage stage;
    ActionMap map{plan};
    // The first pad has the layout with a touchpad, the second the default one, so the tests can
    // tell layout-specific bindings from general ones.
    std::shared_ptr<Pad> pad = InputEvents::Attach({"Pad", "DualSenseGamepadHID"}), other = InputEvents::Attach();
    std::vector<std::pair<std::string, ActionNotice>> heard;

    Hands() {
        for (Action& action : map.actions)
            action.Subscribe([this, &action](const ActionNotice& notice) { heard.push_back({action.name, notice}); });
        // Enabled after subscribing, so that no notice is missed.
        map.Enable();
        stage.Frames();
    }
    // What was heard since the last time: "Confirm+ Confirm!" for started and performed, "Confirm-" for cancelled.
    std::string Heard() {
        std::string all;
        // Takes the record and leaves it empty, so each call tells only what is new. The phase
        // serves as an index into "+!-", which relies on the order started, performed, cancelled.
        for (auto& [action, notice] : std::exchange(heard, {})) all += (all.empty() ? "" : " ") + action + "+!-"[int(notice.phase)];
        return all;
    }
    // Needs at least one recorded notice, so it cannot be called right after Heard.
    Vec2 Last() const { return heard.back().second.value; }
};

}

TEST(Actions, ButtonsArePerformedOnceAPress) {
    Hands hands;
    InputEvents::Press(hands.pad, PadButton::South);
    hands.stage.Frames();
    // These look at the last notice, and so have to come before Heard, which empties the record.
    EXPECT_EQ(hands.heard.back().second.pad, hands.pad);
    EXPECT_EQ(hands.heard.back().second.button, PadButton::South);
    EXPECT_EQ(hands.heard.back().second.control, "buttonSouth");
    EXPECT_EQ(hands.Heard(), "Confirm+ Confirm!");
    InputEvents::Press(hands.other, PadButton::South);
    hands.stage.Frames();
    EXPECT_EQ(hands.Heard(), "Confirm+ Confirm!") << "each pad for itself: whoever hears only one of them misses nothing";
    InputEvents::Release(hands.pad, PadButton::South);
    hands.stage.Frames();
    EXPECT_EQ(hands.heard.back().second.pad, hands.pad);
    EXPECT_EQ(hands.Heard(), "Confirm-");
    // Everything up to the next frame is handled in order. Select is held through two buttons in
    // turn and overlapping, so it starts once and is cancelled only when the second is let go; the
    // other pad's touchpad adds nothing.
    InputEvents::Release(hands.other, PadButton::South);
    InputEvents::Press(hands.pad, PadButton::Touchpad);
    InputEvents::Press(hands.pad, PadButton::Select);
    InputEvents::Release(hands.pad, PadButton::Touchpad);
    InputEvents::Release(hands.pad, PadButton::Select);
    InputEvents::Press(hands.other, PadButton::Touchpad);
    hands.stage.Frames();
    EXPECT_EQ(hands.Heard(), "Confirm- Select+ Select! Select-") << "within one frame; only one layout has a touchpad";
}

TEST(Actions, ValuesFollowSticksKeysAndCrosses) {
    Hands hands;
    // Acts, runs a frame and gives the latest value. (9, 9) stands for no notice at all. The
    // record is not emptied between calls, so an act that causes no notice yields the previous
    // value.
    const auto after = [&](auto act) { act(); hands.stage.Frames(); return hands.heard.empty() ? Vec2{9, 9} : hands.Last(); };
    EXPECT_EQ(after([] { InputEvents::Press(Key::W); InputEvents::Press(Key::D); }), (Vec2{1, 1})) << "keys keep their full length";
    // The stick, moved last, takes over although both keys are still down.
    EXPECT_EQ(after([&] { InputEvents::Tilt(hands.pad, PadButton::LeftStick, {-1, 0}); }), (Vec2{-1, 0}));
    EXPECT_EQ(after([] { InputEvents::Release(Key::W); InputEvents::Release(Key::D); }), (Vec2{-1, 0})) << "the stick is still pushed";
    EXPECT_EQ(after([&] { InputEvents::Tilt(hands.pad, PadButton::LeftStick, {}); }), Vec2());
    // The slight push of 0.1 to the side vanishes, 0.8 upwards counts as full, and invertX=false
    // leaves just y to be turned round.
    EXPECT_EQ(after([&] { InputEvents::Tilt(hands.pad, PadButton::RightStick, {0.1f, 0.8f}); }), (Vec2{0, -1})) << "upside down";
    // Drops the notices so far, so that the comparison below holds those of DPad alone.
    hands.heard.clear();
    EXPECT_EQ(after([&] { InputEvents::Press(hands.pad, PadButton::Up); }), (Vec2{0, 1}));
    EXPECT_NEAR(after([&] { InputEvents::Press(hands.pad, PadButton::Left); }).x, -0.7071f, 1e-4f);
    // The second direction changes a value that is already active, so it is performed again
    // without being started anew.
    EXPECT_EQ(hands.Heard(), "DPad+ DPad! DPad!");
    // An axis reports its value in x and leaves y at 0.
    EXPECT_EQ(after([&] { InputEvents::Press(hands.pad, PadButton::LeftTrigger, 0.25f); }), (Vec2{0.25f, 0}));
    EXPECT_EQ(after([&] { InputEvents::Release(hands.pad, PadButton::LeftTrigger); }), Vec2());
    EXPECT_EQ(hands.Heard(), "Trigger+ Trigger! Trigger-");
}

// Whoever notes what is held must hear the end of it, however it ends.
TEST(Actions, NothingStaysHeld) {
    Hands hands;
    InputEvents::Press(hands.pad, PadButton::South);
    hands.stage.Frames();
    hands.Heard();
    // The cancel must come from Disable itself, as no frame runs before the check.
    hands.map.Disable();
    EXPECT_EQ(hands.Heard(), "Confirm-");
    hands.map.Enable();
    InputEvents::Release(hands.pad, PadButton::South);
    hands.stage.Frames(2);
    EXPECT_EQ(hands.Heard(), "") << "a button held while actions were off means nothing";

    InputEvents::Press(hands.pad, PadButton::South);
    hands.stage.Frames();
    hands.Heard();
    bool wasAttached = false;
    // An action is also found by its name with the map's in front. The last notice decides the
    // flag, which is the cancel caused by detaching.
    hands.map.Find("Hands/Confirm")->Subscribe([&](const ActionNotice& notice) { wasAttached = notice.pad->IsAttached(); });
    InputEvents::Detach(hands.pad);
    hands.stage.Frames();
    EXPECT_EQ(hands.Heard(), "Confirm-");
    EXPECT_TRUE(wasAttached) << "or its owner would no longer be listened to";

    hands.map.Disable();
    // Unlike the button above, a stick pushed while the map is off is reported as soon as it is on
    // again.
    InputEvents::Tilt(hands.other, PadButton::LeftStick, {1, 0});
    hands.stage.Frames();
    hands.map.Enable();
    hands.stage.Frames();
    EXPECT_EQ(hands.Heard(), "Walk+ Walk!") << "a stick already pushed counts at once";
}

TEST(Actions, BindingsAreOverriddenSavedAndLoaded) {
    Hands hands;
    ActionBinding& confirm = hands.map.Find("Confirm")->bindings[0];
    confirm.Override("<Gamepad>/buttonNorth");
    // Contains the override of Confirm alone, which is why loading it later also takes back the
    // one set on Trigger.
    const std::string saved = hands.map.Overrides();
    EXPECT_EQ(confirm.Label(), "Y");
    hands.map.RemoveOverrides();
    EXPECT_EQ(confirm.EffectivePath(), "<Gamepad>/buttonSouth");

    hands.map.Find("Trigger")->bindings[0].Override("<Gamepad>/rightTrigger");
    EXPECT_EQ(hands.map.LoadOverrides(saved), std::nullopt);
    EXPECT_EQ(hands.map.Find("Trigger")->bindings[0].EffectivePath(), "<Gamepad>/leftTrigger") << "loading replaces all";
    // Returns an error for malformed text, for a list in place of an object and for values of the
    // wrong kind; std::nullopt means success.
    for (const char* bad : {"", "{", "[]", "{\"Confirm\": 3}", "{\"Confirm\": {\"<Gamepad>/buttonSouth\": []}}"})
        EXPECT_TRUE(hands.map.LoadOverrides(bad)) << bad;
    // An action the map does not know is no error.
    EXPECT_EQ(hands.map.LoadOverrides("{\"Unheard\": {\"a\": \"b\"}}") == std::nullopt, true);
    // Loaded again because the calls before may have replaced the overrides.
    EXPECT_EQ(hands.map.LoadOverrides(saved), std::nullopt);

    InputEvents::Press(hands.pad, PadButton::South);
    hands.stage.Frames();
    EXPECT_EQ(hands.Heard(), "");
    InputEvents::Press(hands.pad, PadButton::North);
    hands.stage.Frames();
    EXPECT_EQ(hands.Heard(), "Confirm+ Confirm!");
    // The label was "Y" before any pad had been used. Now the pad with its own names for the
    // buttons has been pressed.
    EXPECT_EQ(confirm.Label(), "Triangle") << "as this pad has it";
}

TEST(Actions, AMapSaysWhatIsWrongWithIt) {
    try {
        ActionMap map(R"json({"name": "Hands", "actions": [{"name": "Confirm", "bindings": []}, {"name": "Walk", "type": "Slowly", "bindings": []}]})json");
        FAIL();
    } catch (const std::runtime_error& error) {
        // Actions are counted from 1. The first one, with no bindings, is accepted, so the
        // complaint is about the second.
        EXPECT_STREQ(error.what(), "action 2: there is no type \"Slowly\"");
    }
    EXPECT_THROW(ActionMap("{}"), std::runtime_error);
}
