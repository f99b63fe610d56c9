/*
 * Walks the leader onto the spots where the story takes over, hears the scene out and checks that
 * the player gets control back. The scenes are started by a click on the floor, on a thing or by a
 * talk, and then by stepping off and on again to see whether they repeat. ComeBackTo leaves town
 * and returns, which shows that the outcome outlasts the scene.
 */
#include "tests/Chance.h"
#include "tests/story/Talks.h"
#include "combat/CombatCycler.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "platform/Widgets.h"
#include "exploration/Gifts.h"
#include "platform/AudioSource.h"
#include "platform/SpriteRenderer.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "rules/EntityStats.h"
#include "rules/Things.h"
#include "tutorial/TutorialManager.h"
#include "story/InputController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"

namespace {

constexpr const char *town = "town_Dizaruz_indoors", *vale = "outdoor_Zezivarod_Vale";

// What the story shows, and after which the world is the player's again.
struct Moments : Talks {
    // Also ends when a talk opens, since the leader may never reach the place then. The extra 20
    // frames let the scene get going.
    void Walk(Vec2 place) {
        ClickOn(place);
        for (int i = 0; i < 400 && Leader().currentlyMoving && !Scene().dialogueOpen; ++i) stage.Frames();
        stage.Frames(20);
    }
    // Three signs together: clicks are taken, the camera follows the leader and the first button
    // is back.
    void ExpectHandsBack() {
        EXPECT_TRUE(Scene().TakesClicks());
        EXPECT_EQ(Tracker::ST->cameraController->followTarget, Handle<Object>(Leader().object));
        EXPECT_TRUE(Shown().buttonLineUp[0]->IsActive());
    }
    // By way of the vale, so that the town is really left and entered again. The place given is
    // always one in town.
    void ComeBackTo(Vec2 place) {
        for (const auto& [where, scene] : {std::pair(Vec2{30, 9}, vale), std::pair(place, town)}) {
            Scene().loadNewArea->TeleporTo(int(where.x), int(where.y), scene);
            stage.Frames(120);
        }
    }
    // Whoever is named must be active, as the result is used without asking.
    static Vec2 PlaceOf(const char* who) { return Object::FindActive(who)->Position(); }
};

TEST_F(Moments, ALampThatLightsIsSeenHeardAndSpokenOf) {
    GoTo({-19, 10}, town);
    // Has to listen before the walk, or the note would be missed.
    SoundRecorder ear;
    Walk({-15, 10});
    EXPECT_FALSE(Scene().TakesClicks());
    stage.Frames(60 * 6);
    EXPECT_EQ(ear.Count("note_4"), 1);
    EXPECT_TRUE(Progress().keyStones[3]);
    EXPECT_FALSE(Object::FindActive("A lamp burns")) << "somebody has had a word";
    ExpectHandsBack();
    ComeBackTo({-19, 10});
    Walk({-15, 10});
    // The same walk took the clicks away the first time; now they stay with the player.
    EXPECT_TRUE(Scene().TakesClicks()) << "it lights once";
}

TEST_F(Moments, ThePlayHasThreeActsAndIsPlayedOnce) {
    constexpr Vec2 light{3, -1}, floor{-1, 0};
    GoTo(floor, town);
    Walk(light);
    EXPECT_FALSE(Scroll().object.IsActive()) << "nobody has offered a part";
    Quests::Give(Quests::Authored("The Role Of The Shepherd"), false, false);
    Clock().currentTimeOfDay = 0.9f;
    GoTo(floor, town);
    Walk(light);
    ASSERT_TRUE(Scroll().object.IsActive()) << "the audition";
    // The director is looked at only once the speech has begun, while he should still be near the
    // light.
    WaitForSpeech();
    const EntityController& quill = *Object::FindActive("director_1-1")->Get<EntityController>();
    EXPECT_TRUE(Distance(PlaceOf("director_1-1"), light) < 6 && !quill.entityState->sleeping && quill.mySpriteRenderer->IsEnabled()) << "he has got up for it";
    HearOut({1});
    ExpectHandsBack();
    Walk(floor);
    Walk(light);
    EXPECT_FALSE(Scroll().object.IsActive()) << "there is no fleece yet";

    const Ref<QuestBase> quest = Quests::Held("The Role Of The Shepherd");
    // Completed by hand, so the test need not go and find the fleece.
    quest->phases[0]->completed = quest->completed = true;
    // Refusing comes first: it must leave the shutter shut and the offer standing, so that the
    // second pass can accept.
    for (const bool isReady : {false, true}) {
        SCOPED_TRACE(isReady);
        Walk(floor);
        if (Shown().talking) CloseBook();                       // the click has met somebody who walks by
        Walk(light);
        ASSERT_TRUE(Scroll().object.IsActive());
        HearOut({isReady ? 0 : 1, 1});
        ExpectHandsBack();
        EXPECT_EQ(bool(Object::FindActive("Shutter")), isReady);
    }
    EXPECT_GT(Distance(PlaceOf("mayor_1-1"), {0, 2}), 5) << "row one has gone home";
    Walk(floor);
    EXPECT_LT(Distance(Vec2(Party().partyMembers[1]->Position()), floor), 3) << "and the party follows again";
    ComeBackTo(floor);
    EXPECT_TRUE(Object::FindActive("Shutter")) << "nobody has closed it";
    Walk(light);
    EXPECT_FALSE(Scroll().object.IsActive());
}

TEST_F(Moments, SupperIsEatenSittingDown) {
    GoTo({9, 12}, "outdoor_Gammon_door1");
    // Down to one point, so that the meal's healing shows.
    Party().allCharacterStats[1]->totalHitPoints = 1;
    TalkTo("aunt_suet_1-1");
    for (const char* word : {"job", "supper"}) AskAbout(word);
    CloseBook();
    // Clicks the talk on at every eighth round of six frames, until the party spreads out to sit,
    // for at most 600 frames.
    for (int i = 0; i < 100 && !Party().partySpread; ++i) {
        if (i % 8 == 0) InputEvents::Click({640, 300});
        stage.Frames(6);
    }
    EXPECT_TRUE(Party().partySpread);
    HearOut();
    EXPECT_FALSE(Party().partySpread);
    ExpectHandsBack();
    EXPECT_GT(Party().allCharacterStats[1]->totalHitPoints, 1) << "everybody is full";
    EXPECT_TRUE(Object::FindActive("Lamp of Gammon"));
    // The first member's own object is expected to be off, and those of the others on again.
    for (const Handle<Object>& member : Party().partyMembers) EXPECT_EQ(member->IsActive(), member != Party().partyMembers[0]) << member->name;
}

TEST_F(Moments, ASheepFightsAtTheFold) {
    GoTo({7, 8}, vale);
    Walk({10, 7});
    ASSERT_TRUE(Scroll().object.IsActive());
    // Refused first. Stepping off and on must bring the question back, and answer 0 then leads to
    // the battle.
    HearOut({1});
    ExpectHandsBack();
    Walk({7, 8});
    Walk({10, 7});
    HearOut({0});
    // Both are needed, because the checks below use the battle's own controller.
    for (int i = 0; i < 300 && !(Scene().inCombat && Scene().combatCycler); ++i) stage.Frames();
    ASSERT_TRUE(Scene().combatCycler);
    EXPECT_EQ(Scene().combatCycler->alliesList.Count(), 1);
}

TEST_F(Moments, NobodySpeaksOfABeetleThatIsGone) {
    GoTo({7, 8}, vale);
    Walk({10, 7});
    HearOut({1});
    // Away from the spot before the beetle goes, so that the next walk steps onto it afresh.
    Walk({2, 8});
    Object::FindActive("bean_beetle_1-1/a")->Destroy();
    stage.Frames(90);
    Walk({10, 7});
    EXPECT_FALSE(Scroll().object.IsActive());
    EXPECT_TRUE(Scene().TakesClicks());
}

TEST_F(Moments, AHatIsFilled) {
    GoTo({-26, 0}, town);
    Party().goldCoins = 150;
    // What is typed, the gold left and whether the window opens. From 150 coins, 60 leaves 90;
    // closing the question takes nothing; 200 is more than the 90 held and takes nothing either;
    // 40 leaves 50 and brings the gifts to 100, which opens the window.
    struct Gift { float gold; int left; bool opensWindow; };
    constexpr float closes = -1;                    // the question, without an answer
    for (const Gift& gift : {Gift{60, 90, false}, Gift{closes, 90, false}, Gift{200, 90, false}, Gift{40, 50, true}}) {
        SCOPED_TRACE(gift.gold);
        ClickOn(PlaceOf("The mayor's hat"));
        // Takes the first answer when asked and clicks on otherwise, until the field for the sum
        // appears.
        for (int i = 0; i < 600 && !IsOn(Shown().inputScroll); ++i) {
            if (Scroll().selectingOptions) Press(*Scroll().tempButtonHolder->Child(0));
            else if (i % 8 == 0) InputEvents::Click({640, 300});
            stage.Frames(2);
        }
        ASSERT_TRUE(IsOn(Shown().inputScroll));
        InputController& typed = *Shown().inputScroll->Get<InputController>();
        EXPECT_EQ(typed.displayText->text, "How much gold?");
        if (gift.gold != closes) typed.inputField->SetText(std::to_string(int(gift.gold)));
        stage.Frames(2);
        Look("hat");
        if (gift.gold != closes) typed.ApplyInputField();
        else typed.CancelNativeTextInput();
        HearOut();
        EXPECT_EQ(Party().goldCoins, gift.left);
        EXPECT_EQ(bool(Object::FindActive("Hall window")), gift.opensWindow);
    }
    EXPECT_FALSE(Object::FindActive("The mayor's hat")) << "it asks for no more than it needs";
    ComeBackTo({-26, 0});
    EXPECT_FALSE(Object::FindActive("The mayor's hat"));
    EXPECT_TRUE(Object::FindActive("Hall window"));
}

TEST_F(Moments, SheepSeeAnApple) {
    // The first pass empties the satchel, so the apple is what makes the difference in the second.
    for (const bool hasApple : {false, true}) {
        SCOPED_TRACE(hasApple);
        if (hasApple) {
            const Handle<Object> apple = Party().GenerateItem("apple_1-1", "Items/Food");
            Gifts::Keep(apple, Things::RecordOf(apple));
        } else EmptySatchel();
        GoTo({26, 6}, vale);
        Walk({21, 6});
        stage.Frames(60);
        EXPECT_EQ(Tracker::ST->tutorialManager->object.IsActiveInScene(), hasApple);
    }
}

} // namespace
