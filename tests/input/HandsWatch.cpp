/*
 * Blocks the player's input in various ways, lets time pass, and checks that a watch running in
 * the game gives control back, or keeps still where waiting is right. Where it should step in, the
 * failure it reports is caught by EXPECT_NONFATAL_FAILURE and a walk or a new turn proves the
 * rescue. Where it should not, the time simply passes, and any report from it fails the test.
 */
#include "input/BinaryChoiceController.h"
#include "platform/Time.h"
#include "platform/Timeline.h"
#include "presentation/ToggleLight.h"
#include "story/Invoker.h"
#include "story/TriggerController.h"
#include "tests/combat/Caverns.h"
#include "tests/input/Hands.h"
#include "ui/MapController.h"
#include <gtest/gtest-spi.h>

namespace {

// A test in which the watch steps in fails: so these expect to.
struct HandsWatch : Caverns {
    // A second is counted as 60 frames, so Seconds(13) runs 780 of them.
    void Seconds(int seconds) { stage.Frames(60 * seconds); }
    void Tap(KeyCode key) {
        InputEvents::Press(key);
        stage.Frames(2);
        InputEvents::Release(key);
        stage.Frames(90);
    }
    void ExpectToWalk() {
        const Vec2 here = Leader().object.Position();
        // Each click is aimed from the starting place, not from where the leader has got to. None
        // is aimed at the start itself, so one open direction is usually enough to end elsewhere.
        for (const Vec2 way : {Vec2{0, 2}, {2, 0}, {-2, 0}, {0, -2}}) {
            ClickOn(here + way);
            stage.Frames(60);
        }
        EXPECT_NE(Vec2(Leader().object.Position()), here);
    }
};

TEST_F(HandsWatch, GivesBackWhatWasForgotten) {
    // The lambdas capture nothing, which lets them be kept as plain function pointers. All cases
    // run in the same scene one after another, so each relies on the one before having been
    // undone.
    const std::pair<const char*, void (*)()> forgotten[] = {
        {"all presses", [] { Scene().disableAllClicking = true; }},
        {"those on the field", [] { Scene().clickingDeactivated = true; }},
        {"a talk without words", [] { Scene().dialogueOpen = true; }},
        {"a way to the fire", [] { Party().spreading = Scene().disableAllClicking = true; }},
        {"time", [] { Time::scale = 0; }},
        {"a party that sits", [] { Party().SpreadParty(0, "Sitting", 0, false); }},
        {"a talk in standing time", [] {
            Object::FindActive("Obelisk")->Get<TriggerController>()->SendAMessage("OpenDialogue");
            Time::scale = 0;
        }},
    };
    for (const auto& [what, forget] : forgotten) {
        SCOPED_TRACE(what);
        forget();
        // The macro wants exactly one failure with this text: a silent watch fails the test, and
        // so does one that reports twice within the 13 seconds.
        EXPECT_NONFATAL_FAILURE(Seconds(13), "No press has counted");
        ExpectToWalk();
    }
    // The hold is still in scope during the walk below, so control must come back although nobody
    // has let go. The expected text names this file, so it has to change if the file moves.
    const Held hands = Scene().disableAllClicking.Hold();
    EXPECT_NONFATAL_FAILURE(Seconds(13), "All were refused by ../tests/input/HandsWatch.cpp:");
    ExpectToWalk();
}

// Before that, the menu and loading lead out.
TEST_F(HandsWatch, LetsOut) {
    Scene().disableAllClicking = true;
    Press(*Shown().upperLeftButtons[0]);
    EXPECT_FALSE(Shown().AreSettingsOpen());
    // No failure is expected in these six seconds, so the way out must open before the watch
    // reports anything.
    Seconds(6);
    Press(*Shown().upperLeftButtons[0]);
    EXPECT_TRUE(Shown().AreSettingsOpen());
    Press(*Shown().upperLeftButtons[0]);
    Scene().disableAllClicking = false;

    // This is pressed before the battle, so a later F9 that works shows itself by inCombat turning
    // false.
    Tap(KeyCode::F5);
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(AwaitHero());
    Fight().actionInProgress = Scene().disableAllClicking = true;
    Tap(KeyCode::F9);
    EXPECT_TRUE(Scene().inCombat);
    Seconds(6);
    Tap(KeyCode::F9);
    EXPECT_FALSE(Scene().inCombat);
    ExpectToWalk();
}

TEST_F(HandsWatch, EndsATurnThatNeverEnds) {
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(AwaitHero());
    const int turn = Fight().turnNumber;
    // All three are set so that the turn can neither be played nor end by itself; a higher
    // turnNumber then shows that it was ended from outside.
    Acting().isMoving = Fight().actionInProgress = Scene().disableAllClicking = true;
    EXPECT_NONFATAL_FAILURE(Seconds(11), "in the turn of");
    EXPECT_TRUE(AwaitHero());
    EXPECT_GT(Fight().turnNumber, turn);
}

TEST_F(HandsWatch, LeavesTheTurnToWhoeverReadsANote) {
    Meet({"cave_rat_1-1"});
    ASSERT_TRUE(AwaitHero());
    const int turn = Fight().turnNumber;
    PadPlayer pad(stage);
    pad.Tap(PadButton::Select);                     // to the buttons
    pad.Tap(PadButton::Down);
    Seconds(30);
    EXPECT_TRUE(Variables().autoTooltip);
    EXPECT_EQ(Fight().turnNumber, turn);
}

// Whoever opens the menu in the moment in which a talk begins can close it, and hears the talk.
TEST_F(HandsWatch, IsNotNeededForTheMenu) {
    Press(*Shown().upperLeftButtons[0]);
    Object::FindActive("Obelisk")->Get<TriggerController>()->SendAMessage("OpenDialogue");
    Press(*Shown().settingsUIElements[0]->Child("Close"));
    EXPECT_FALSE(Shown().AreSettingsOpen());
    HearOut();
    ExpectToWalk();
}

// Whatever the player may take time for, and whatever takes its own.
TEST_F(HandsWatch, IsPatient) {
    const auto lasts = [&](const char* what, int seconds = 30) {
        // The trace names the wait during which the watch spoke up, since all of them share one
        // line.
        SCOPED_TRACE(what);
        Seconds(seconds);
    };
    for (const Handle<EntityController>& creature : Scene().allEntities) creature->entityState->combatSafety = 1000;
    Press(*Shown().buttonLineUp[2]);
    lasts("a camp, and a note on its button");
    EXPECT_TRUE(Tracker::ST->toggleLight->camping);
    Press(*Shown().buttonLineUp[2]);
    lasts("a note on a button");
    InputEvents::MovePointer({640, 360});
    Tracker::ST->binaryChoiceController->Ask("Well?", "Blank");
    lasts("a question");
    Press(*Tracker::ST->binaryChoiceController->noButton);
    Tracker::ST->mapController->ToggleMap();
    lasts("the map");
    Tracker::ST->mapController->ToggleMap();

    // This block lasts through both waits below: first the timeline accounts for it, then the
    // action that is put off, which finally lifts it.
    Scene().disableAllClicking = true;
    TimelinePlayer& scene = *Tracker::ST->camera->Add<TimelinePlayer>();
    scene.timeline = New<AnimationClip>();
    scene.timeline->length = 30;
    scene.Play();
    lasts("a long timeline");
    Invoker& action = *Object::Make("Restore")->Add<Invoker>();
    action.functionToInvoke = "RestoreClicking";
    action.invokeDelay = 30;
    action.Enabled();
    // One second more than invokeDelay, so that the action has run before TakesClicks is asked.
    lasts("an action that was put off", 31);
    EXPECT_TRUE(Scene().TakesClicks());

    GoTo("outdoor_Zezivarod_Vale", {38, 15});
    ClickOn(Object::FindActive("Obelisk")->Position());
    lasts("a talk");
    EXPECT_TRUE(Scene().dialogueOpen);
}

} // namespace
