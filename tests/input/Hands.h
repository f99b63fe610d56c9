/*
 * Lets a test play through one interface, whichever input device stands behind it. Pushing holds
 * what keys and pads share: it reads where the frame stands, searches a way over the spots
 * Navigation gives, and turns steps into Push and the press into Hold, which Keyboardist and
 * PadPlayer supply. Finger needs no frame and aims at screen positions, scrolling a list first
 * where needed. Input goes through InputEvents, and the stage then runs some frames before the
 * next step. Expectations are checked on the way, so a call can fail the test by itself.
 */
#pragma once
#include "combat/CombatCycler.h"
#include "core/Services.h"
#include "input/ButtonHighlighter.h"
#include "input/ControlsWindow.h"
#include "input/KeyMapperController.h"
#include "input/Navigation.h"
#include "input/UIJoystickController.h"
#include "platform/Element.h"
#include "platform/Interface.h"
#include "platform/Widgets.h"
#include "tests/Play.h"
#include "tutorial/TutorialManager.h"
#include "ui/MapController.h"
#include <deque>
#include <set>

// One pair of hands plays the game: by keys alone, by a pad alone or with a finger alone. Tests say what is to be done, not how.
class Hands {
public:
    explicit Hands(Stage& stage) : stage_(stage) {}
    virtual ~Hands() = default;
    virtual void Press(const Object& button) = 0;   // finds the way to it, as a player would
    virtual void Back() = 0;                        // out of the window on top
    virtual void Walk(Vec2 way, int frames) = 0;
    virtual void Use() = 0;                         // what is near
    virtual void ReadOn() = 0;                      // the next words of a story
    virtual void OpenMenu() = 0;
    virtual void OpenBags() = 0;
    virtual void Strike(Vec2 tile) = 0;             // the field of a battle
    virtual void PressBesideField(const Object& button) { Press(button); }
    virtual void LookAround() {}                    // in the window on top

protected:
    Stage& stage_;
};

// Keys and pads push the frame until it is there.
class Pushing : public Hands {
public:
    using Hands::Hands;
    // Sliders keep what pushes them.
    static Handle<Object> StepFrom(const Navigation::Spots& spots, const Handle<Object>& from, Vec2 way) {
        // Null means there is no step for the search to take: from a slider {1, 0} gives null,
        // while {0, 1} still asks Navigation.
        return from && from->Get<Slider>() && way.x != 0 ? nullptr : Navigation::Next(spots, from, way);
    }
    // Nothing is confirmed unless the frame has arrived, so a failed search does not press
    // whatever it stopped on.
    void Press(const Object& button) override { if (Reach(button)) Confirm(); }
    // Only the first step of a way is used; then the whole way is sought again from where the
    // frame really stands. So a push that changes the spots does not send the rest astray. It
    // gives up after 60 pushes or when no way is found, and the caller learns that from the
    // result.
    bool Reach(const Object& button) {
        const Handle<Object> goal = const_cast<Object&>(button);
        for (int pushes = 0; pushes < 60 && Frame().myTarget != goal; ++pushes) {
            const std::vector<Vec2> way = WayTo(goal);
            if (way.empty()) break;
            Push(way.front());
        }
        EXPECT_EQ(NameOf(Frame().myTarget), button.name) << "is out of reach";
        return Frame().myTarget == goal;
    }
    virtual void Push(Vec2 way) = 0;
    // Both overrides below run the frames themselves, 2 after pressing and 3 after letting go, so
    // Confirm needs no waits of its own.
    virtual void Hold(bool isHeld) = 0;                 // the confirming button

    // Wherever it is pushed, the frame stays in the window and on something that is seen; and pushed back, it returns, unless
    // another row or column begins between.
    void LookAround() override {
        const Handle<Object> window = Navigation::Place();
        ASSERT_TRUE(window);
        SCOPED_TRACE(window->name);
        ExpectOnSomething();
        // With y pointing up, these fifteen pushes go down and to the right first, then back up
        // and to the left. A push that moves the frame is usually made there, back and there
        // again, so that the walk goes on from the new spot.
        for (const Vec2 way : {Vec2{0, -1}, {1, 0}, {0, -1}, {0, -1}, {1, 0}, {1, 0}, {0, 1}, {-1, 0}, {0, 1}, {-1, 0}, {-1, 0}, {-1, 0}, {0, 1}, {0, 1}, {0, 1}}) {
            const Handle<Object> before = Frame().myTarget;
            if (before && before->Get<Slider>() && way.x != 0) continue;
            Push(way);
            ExpectOnSomething();
            const Handle<Object> after = Frame().myTarget;
            // No way back is tried if the frame did not move, or if it came sideways onto a
            // slider, which would keep the push back for itself. Null has to be caught here too: a
            // failed ASSERT in ExpectOnSomething leaves only that function, not this one.
            if (after == before || !after || (after->Get<Slider>() && way.x != 0)) continue;
            Push(way * -1);
            const Handle<Object> back = Frame().myTarget;
            // Coming back to another spot passes only if AreLevel denies that the two are level
            // for this way. Coming back to nothing fails, unless the frame began on nothing.
            EXPECT_TRUE(back == before || (back && !Navigation::AreLevel(ButtonHighlighter::Around(*back), ButtonHighlighter::Around(*before), way)))
                << "back from " << after->name << " to " << NameOf(back) << ", not to " << NameOf(before);
            Push(way);
        }
        EXPECT_EQ(Navigation::Place(), window);
    }

    void ReadOn() override { Confirm(); }

protected:
    void Confirm() { Hold(true); Hold(false); }
    static void ExpectOnSomething() {
        const Handle<Object> target = Frame().myTarget, window = Navigation::Place();
        ASSERT_TRUE(target && Frame().object.IsActiveInScene()) << "the frame stands on nothing";
        const Box box = ButtonHighlighter::Around(*target);
        bool isSeen = false;
        // One point of five is enough, so a button that is partly covered still counts as seen.
        // For a box with low {100, 200} and size {50, 20}, the middle is {125, 210} and the left
        // point {110, 210}.
        for (const Vec2 part : {Vec2{0.5f, 0.5f}, {0.2f, 0.5f}, {0.8f, 0.5f}, {0.5f, 0.2f}, {0.5f, 0.8f}}) {
            const auto under = Interface::ElementsUnder({box.low.x + box.Size().x * part.x, box.low.y + box.Size().y * part.y});
            isSeen |= !under.empty() && under.front()->IsChildOf(*target);
        }
        EXPECT_TRUE(isSeen) << target->name << " lies behind something";
        const UIState& shown = Shown();
        // Some targets may lie outside the window: player slots, parts of the tutorial, and
        // whatever is framed while the window is one of the camping elements.
        const bool isLesson = target->IsChildOf(Tracker::ST->tutorialManager->object), isBesideCamp = shown.campingUIElements.Contains(window);
        EXPECT_TRUE(target->IsChildOf(*window) || shown.ui_playerSlots.Contains(target) || isLesson || isBesideCamp) << target->name << " lies outside " << window->name;
    }
    static ButtonHighlighter& Frame() { return *Tracker::ST->buttonHighlighter; }
    static std::string NameOf(const Handle<Object>& thing) { return thing ? thing->name : "nothing"; }

    // The index matters as well as the way: WayTo keeps it in seen, to tell by which push a spot
    // was entered.
    static constexpr Vec2 ways[] = {{0, 1}, {0, -1}, {-1, 0}, {1, 0}};
    // Pushed back, the frame returns: no way goes on like that.
    static std::vector<Vec2> WayTo(const Handle<Object>& goal) {
        struct Place { Handle<Object> at; std::vector<Vec2> way; };
        const Navigation::Spots spots = Navigation::Reach();
        // A spot is kept once for each way it was entered by, not once in all. Since turning
        // straight back is barred, what can follow depends on how the frame came. A spot is thus
        // opened at most four times, and the search ends even where spots form a ring.
        std::set<std::pair<const Object*, int>> seen;
        std::deque<Place> open{{Frame().myTarget, {}}};
        while (!open.empty()) {
            const Place here = open.front();
            open.pop_front();
            for (int i = 0; i < 4; ++i) {
                if (!here.way.empty() && here.way.back() == ways[i] * -1) continue;
                // The first step is asked of the controller through Ahead, with the frame as it
                // now stands; later steps can only be reckoned from the spots. A sideways push
                // from a slider goes to StepFrom even at the start, and so yields nothing.
                const bool isFirst = here.way.empty() && !(here.at && here.at->Get<Slider>() && ways[i].x != 0);
                const Handle<Object> next = isFirst ? Tracker::ST->uiJoystickController->Ahead(ways[i]) : StepFrom(spots, here.at, ways[i]);
                if (!next || !seen.insert({&*next, i}).second) continue;
                Place there{next, here.way};
                there.way.push_back(ways[i]);
                // The queue takes all ways of one push before those of two, so the first hit is
                // among the shortest.
                if (next == goal) return there.way;
                open.push_back(there);
            }
        }
        return {};
    }
    void PressAt(Vec2 tile) {
        for (int pushes = 0; pushes < 30; ++pushes) {
            // The longer side goes first, and x wins a tie. With the cursor on {2, 3} and the tile
            // at {5, 1}, the offset is {3, -2}, so it pushes right; at {2, -2} it pushes right
            // again, and at {1, -2} down. The comparison is exact, so the tile must lie on the
            // cursor's own grid.
            const Vec2 offset = tile - Vec2(Scene().combatCycler->controllerPosXY);
            if (offset == Vec2()) break;
            Push(std::abs(offset.x) >= std::abs(offset.y) ? Vec2{offset.x > 0 ? 1.f : -1.f, 0} : Vec2{0, offset.y > 0 ? 1.f : -1.f});
        }
        Confirm();
    }
    static SceneController& Scene() { return **SceneController::sceneController; }
};

class Keyboardist : public Pushing {
public:
    using Pushing::Pushing;
    // The key stays down for the given frames, which is how Walk sets the length of its way.
    void Tap(KeyCode key, int frames = 2) {
        InputEvents::Press(key);
        stage_.Frames(frames);
        InputEvents::Release(key);
        stage_.Frames(3);
    }
    void Back() override { Tap(KeyCode::Escape); }
    void Walk(Vec2 way, int frames) override { Tap(Arrow(way), frames); }
    void Use() override { Tap(KeyCode::F); }
    void OpenMenu() override { Tap(KeyCode::Escape); }
    void OpenBags() override { Tap(KeyCode::I); }
    void Strike(Vec2 tile) override { PressAt(tile); }
    void PressBesideField(const Object& button) override { Tap(KeyCode::Tab); Press(button); }

    void Push(Vec2 way) override { Tap(Arrow(way)); }
    void Hold(bool isHeld) override {
        isHeld ? InputEvents::Press(KeyCode::Return) : InputEvents::Release(KeyCode::Return);
        stage_.Frames(isHeld ? 2 : 3);
    }

protected:
    // Only one arrow comes of a way, and x is asked first: {1, 1} gives the right arrow. A zero
    // way ends in the down arrow.
    static KeyCode Arrow(Vec2 way) { return way.x > 0 ? KeyCode::RightArrow : way.x < 0 ? KeyCode::LeftArrow : way.y > 0 ? KeyCode::UpArrow : KeyCode::DownArrow; }
};

class PadPlayer : public Pushing {
public:
    explicit PadPlayer(Stage& stage) : Pushing(stage), pad_(InputEvents::Attach()) {}
    void Tap(PadButton button) {
        InputEvents::Press(pad_, button);
        stage_.Frames(2);
        InputEvents::Release(pad_, button);
        stage_.Frames(3);
    }
    void Back() override { Tap(PadButton::East); }
    void Walk(Vec2 way, int frames) override {
        InputEvents::Tilt(pad_, PadButton::LeftStick, way);
        stage_.Frames(frames);
        InputEvents::Tilt(pad_, PadButton::LeftStick, {});
        stage_.Frames(2);
    }
    void Use() override { Tap(PadButton::West); }
    void OpenMenu() override { Tap(PadButton::Start); }
    void OpenBags() override { Tap(PadButton::North); }
    void Strike(Vec2 tile) override { PressAt(tile); }
    void PressBesideField(const Object& button) override { Tap(Scene().inCombat ? PadButton::Select : PadButton::Down); Press(button); }
    void OpenControls() {                               // by two buttons, over whatever is open
        // Select has to be down already when Start is tapped, and stays down until that is over.
        // The 30 frames leave the window time to appear before it is checked.
        InputEvents::Press(pad_, PadButton::Select);
        stage_.Frames(3);
        Tap(PadButton::Start);
        InputEvents::Release(pad_, PadButton::Select);
        stage_.Frames(30);
        ASSERT_TRUE(::Shown().controls->object.IsActiveInScene());
    }
    const std::shared_ptr<Pad>& Device() const { return pad_; }
    PadButton confirms = PadButton::South;              // whatever the player has given that to

    void Push(Vec2 way) override { Tap(way.x > 0 ? PadButton::Right : way.x < 0 ? PadButton::Left : way.y > 0 ? PadButton::Up : PadButton::Down); }
    void Hold(bool isHeld) override {
        // One call serves both ends: the value 1 presses the button and 0 lets it go.
        InputEvents::Press(pad_, confirms, isHeld ? 1 : 0);
        stage_.Frames(isHeld ? 2 : 3);
    }

protected:
    std::shared_ptr<Pad> pad_;
};

class Finger : public Hands {
public:
    using Hands::Hands;
    void TapAt(Vec2 place) {
        InputEvents::Touch(1, place);
        stage_.Frames(2);
        InputEvents::Lift(1);
        stage_.Frames(4);
    }
    void Press(const Object& button) override {
        Drag(button);
        // The middle is measured only after Drag, which may have moved the button. If nothing lies
        // there the call ends without a tap; if something else lies on top, that is reported and
        // the tap still follows.
        const auto under = Interface::ElementsUnder(MiddleOf(button));
        ASSERT_FALSE(under.empty()) << button.name;
        EXPECT_TRUE(under.front()->IsChildOf(button)) << button.name << " lies under " << under.front()->name;
        TapAt(MiddleOf(button));
    }
    void Back() override {
        const MapController& map = *Tracker::ST->mapController;
        const Handle<Object> exit = map.inMap ? map.object.Child("Close") : Navigation::WayOut(Navigation::Reach());
        ASSERT_TRUE(exit);
        Press(*exit);
    }
    void ReadOn() override { TapAt({640, 300}); }
    // The stick is there from the first touch on.
    void Walk(Vec2 way, int frames) override {
        const UIState& shown = Shown();
        if (!shown.joyStick->Get<Image>()->IsEnabled()) TapAt({640, 500});
        const Vec2 stick = shown.joyStick->Position();
        InputEvents::Touch(1, stick);
        stage_.Frames(2);
        // The stick is pulled 60 from its middle for a way of length one: from {200, 500}, the way
        // {1, 0} drags to {260, 500}.
        InputEvents::Drag(1, stick + way * 60);
        stage_.Frames(frames);
        InputEvents::Lift(1);
        stage_.Frames(3);
    }
    // Press the hand, slide to the picture, let go.
    void Use() override {
        const Object& hand = *Tracker::ST->uiController->iaJoyStick;
        InputEvents::Touch(1, hand.Position());
        stage_.Frames(3);
        // The options are read while the finger is still down, and the first of them is the one
        // chosen.
        const Handle<Object> options = hand.Parent()->Child("Options");
        ASSERT_GT(options->ChildCount(), 0) << "nothing is near";
        InputEvents::Drag(1, options->Child(0)->Position());
        stage_.Frames(3);
        InputEvents::Lift(1);
        stage_.Frames(4);
    }
    void OpenMenu() override { Press(*Tracker::ST->uiController->upperLeftButtons[0]); }
    void OpenBags() override { Press(*Tracker::ST->uiController->ui_playerSlots[0]); }
    void Strike(Vec2 tile) override { TapAt(Tracker::ST->playerController->mainCamera->WorldToScreen(tile)); }

private:
    static Vec2 MiddleOf(const Object& button) {
        const auto corners = Element::Of(button)->WorldCorners();
        // Corners 0 and 2 lie opposite each other: {100, 50} and {300, 110} give {200, 80}.
        return (corners[0] + corners[2]) * 0.5f;
    }
    // Pulls a list until the row is seen.
    void Drag(const Object& button) {
        const Handle<ScrollView> list = button.GetInParents<ScrollView>();
        // A button outside any list has no ScrollView above it, so the loop does not run at all.
        for (int pulls = 0; list && pulls < 40; ++pulls) {
            const Vec2 middle = MiddleOf(list->viewport->object);
            if (list->viewport->Contains(MiddleOf(button))) return;
            InputEvents::Touch(1, middle);
            stage_.Frames(2);
            // The list is meant to follow the finger. A row at y 120 under a middle of 360 is too
            // low, so the finger goes from 360 to 440 and takes the row up with it.
            InputEvents::Drag(1, middle + Vec2{0, MiddleOf(button).y < middle.y ? 80.f : -80.f});
            stage_.Frames(2);
            InputEvents::Lift(1);
            stage_.Frames(3);
        }
    }
};
