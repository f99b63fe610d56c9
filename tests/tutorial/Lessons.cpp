/*
 * Plays the lessons through with clicks, keys and a pad, and checks which step is reached and what
 * it says. Step reads the current step from the tutorial panel, and Await runs frames until a
 * given one is shown, so the tests alternate between doing what a step asks and awaiting the next.
 * One test follows the whole course by the fire. The others take up battles, the pages of the
 * character sheet, loading, languages and keys.
 */
#include "abilities/CombatAbilities.h"
#include "core/GameVariables.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "input/BinaryChoiceController.h"
#include "input/InteractionJoystick.h"
#include "platform/Label.h"
#include "platform/Locales.h"
#include "platform/Widgets.h"
#include "rules/ItemBase.h"
#include "tests/combat/Caverns.h"
#include "tests/input/Hands.h"
#include "tutorial/ButtonBlinker.h"
#include "tutorial/TutorialController.h"
#include "tutorial/TutorialManager.h"
#include "tutorial/TutorialObject.h"
#include "ui/Bag.h"
#include "ui/BattleControls.h"

// What the game teaches, as players meet it.
namespace {

struct Lessons : Caverns {
    static TutorialManager& Panel() { return *Tracker::ST->tutorialManager; }
    // The steps are known by the names of their objects, so renaming one in the content breaks the
    // tests that await it. Without an active lesson the name is empty, and a check that a step is
    // no longer current passes then too.
    static std::string Step() {
        const Handle<TutorialController> lesson = Panel().activeTutorial;
        return lesson ? lesson->tutorialObject[lesson->currentIndex]->object.name : "";
    }
    // Looks before it runs a frame, so a step that is already there costs no time, and gives up
    // after 3000 frames. With isSaid the lesson must also be running and the panel be on. The name
    // is compared first, which makes sure there is an active lesson before it is asked. On failure
    // it reports where the lesson stands and returns false, so that ASSERT_TRUE can end the test.
    bool Await(const std::string& step, bool isSaid = true) {
        for (int i = 0; i < 3000; ++i) {
            if (Step() == step && (!isSaid || (Panel().activeTutorial->running && IsOn(Panel().object)))) return true;
            stage.Frames();
        }
        ADD_FAILURE() << "is at " << Step() << " instead of " << step;
        return false;
    }
    static Handle<Object> Button(const char* name) { return Panel().buttons->Child(name); }
};

TEST_F(Lessons, LeadFromTheFirstChestToTheFirstSave) {
    ASSERT_TRUE(Await("Chest"));
    stage.Frames(200);
    Look("lesson_chest");
    ClickOn(Vec2(Object::FindActive("Chest by the fire")->Position()));
    // The chest does not open at once after the click, so up to 300 frames are allowed for it.
    for (int i = 0; i < 300 && !Shown().stashIsOpen; ++i) stage.Frames();
    ASSERT_TRUE(Shown().stashIsOpen);
    EXPECT_FALSE(IsOn(Panel().object)) << "over a window";
    Press(*Shown().object.Child("Container")->Child("Take All"));

    ASSERT_TRUE(Await("Portrait"));
    stage.Frames(100);
    Look("lesson_portrait");
    Press(*Shown().ui_playerSlots[0]);
    ASSERT_TRUE(Await("Wearing"));
    stage.Frames(100);
    Look("lesson_wearing");
    Press(*Shown().inventoryUIElements[0]->Child("Close"));

    ASSERT_TRUE(Await("Spells"));
    stage.Frames(100);
    Look("lesson_spells");
    // Gives the place of the portrait that the current step points to. There has to be an active
    // lesson, as nothing is checked here.
    const auto pointsAt = [] { return Shown().ui_playerSlots.IndexOf(Panel().activeTutorial->tutorialObject[Panel().activeTutorial->currentIndex]->pointToThis); };
    EXPECT_EQ(pointsAt(), Parser::GetHeroIndex("Veriviv"));
    // Two members change places while the step is shown. Both sides of the comparison are then
    // worked out anew, so the pointer has to follow the hero and not the slot.
    Shown().itemToSwap1 = Shown().ui_playerSlots[1];
    Shown().itemToSwap2 = Shown().ui_playerSlots[2];
    UI().PerformCharacterSwap();
    stage.Frames(3);
    EXPECT_EQ(pointsAt(), Parser::GetHeroIndex("Veriviv")) << "wherever she walks";
    ASSERT_TRUE(Await("Spells"));
    Press(*Button("Continue"));
    ASSERT_TRUE(Await("Camp"));
    stage.Frames(100);
    Look("lesson_camp");
    Press(*Shown().buttonLineUp[2]);
    for (int i = 0; i < 600 && Step() == "Camp"; ++i) stage.Frames();
    // Only the name is compared here, since Await would also want the panel to be on. That is
    // awaited below, after the same button has been pressed again.
    EXPECT_EQ(Step(), "Saving");
    stage.Frames(200);
    Look("lesson_in_camp");
    Press(*Shown().buttonLineUp[2]);
    ASSERT_TRUE(Await("Saving"));
    stage.Frames(100);
    Look("lesson_saving");
    Press(*Shown().upperLeftButtons[0]);
    EXPECT_EQ(Step(), "Farewell");
    Press(*Shown().upperLeftButtons[0]);
    ASSERT_TRUE(Await("Farewell"));
    // Nothing is pressed any more: the last step has to end by itself within these frames.
    stage.Frames(1200);
    EXPECT_FALSE(Panel().activeTutorial);
    EXPECT_FALSE(IsOn(Object::FindActive("Lesson by the fire"))) << "for good";
}

// What the story has just given is pointed out until the player presses it.
TEST_F(Lessons, PointOutNewButtons) {
    // The leader is put straight at the place where the button appears, without walking there.
    Leader().object.SetPosition({20, -33, -1});
    stage.Frames(40);
    Object& lore = *Shown().upperLeftButtons[1];
    ASSERT_TRUE(lore.IsActiveInScene());
    ASSERT_TRUE(lore.Get<ButtonBlinker>());
    float widest = 1;
    // The button grows and shrinks, so its greatest width is looked for over 70 frames, which have
    // to include a peak. 1.25 can be held exactly by a float, so comparing for equality works.
    for (int i = 0; i < 70; ++i, stage.Frames()) widest = std::max(widest, lore.LocalScale().x);
    EXPECT_EQ(widest, 1.25f);
    Press(lore);
    EXPECT_FALSE(lore.Get<ButtonBlinker>());
    EXPECT_EQ(lore.LocalScale().x, 1);
    EXPECT_TRUE(Shown().loreDropdown->IsOpen());
}

// Whoever says yes is shown how to fight, and the fight goes on.
TEST_F(Lessons, ShowHowToFight) {
    Meet({"cave_rat_1-1"});
    // The first round breaks off with "Enough", the second stays. So a lesson that was waved away
    // can be asked for again in the same fight, and begins at its first step.
    for (const bool isBored : {true, false}) {
        ASSERT_TRUE(AwaitHero());
        Press(*Shown().combatTooltipButton);
        Look("lesson_question");
        Press(*Tracker::ST->binaryChoiceController->yesButton);
        ASSERT_TRUE(Await("Turns"));
        EXPECT_TRUE(Scene().inTutorial);
        if (isBored) Press(*Button("Enough"));
    }
    stage.Frames(200);
    Look("lesson_turns");
    ClickOn({-1, 0});
    ASSERT_TRUE(Await("Steps"));
    stage.Frames(200);
    Look("lesson_steps");
    // Kept to show that the click really moves the hero, and does not merely turn the lesson's
    // page.
    const Vec2 before = Acting().object.Position();
    ClickOn(before + Vec2(1, 0));
    ASSERT_TRUE(Await("Blow"));
    EXPECT_NE(Vec2(Acting().object.Position()), before);
    stage.Frames(200);
    Look("lesson_blow");
    const Handle<Object> rat = Fight().enemiesList[0];
    {
        SCOPED_TRACE("whoever stands too far away ends the turn by the pad alone, as the lesson says");
        ASSERT_TRUE(AwaitHero());
        const Handle<Object> hero = Fight().currentEntity;
        // The block ends the life of the pad player before the test goes on with clicks.
        PadPlayer pad(stage);
        pad.PressBesideField(*Shown().InBattle().skipTurnButton);
        stage.Frames(30);
        EXPECT_NE(Fight().currentEntity, hero);
    }
    // Fights until the lesson is content with a blow. Forty turns are the limit, so a fight that
    // leads nowhere ends in the failure of the next Await and not in an endless loop.
    for (int turn = 0; turn < 40 && Step() == "Blow"; ++turn) {
        if (!AwaitHero()) break;
        Object& hero = Acting().object;
        // With the hero at (0, 0) and the rat staying at (5, 0), the first click goes to (3, 0),
        // as three fields are the most per move. From there the distance is 2, and the next goes
        // to (4, 0), one short of the rat. At a distance of 1 the rat itself is clicked.
        const Vec2 way = rat->Position() - hero.Position();
        // The limit of 1.6 takes in the diagonal neighbour, which is about 1.41 away, but not a
        // rat two fields off.
        if (Length(way) < 1.6f) ClickOn(Vec2(rat->Position()));
        else ClickOn(HalfEven(Vec2(hero.Position()) + way * (std::min(3.f, Length(way) - 1) / Length(way))));
        stage.Frames(60);
        // Asked before the turn is ended, so that the next step finds the fight as the blow left
        // it.
        if (Step() != "Blow") break;
        // The move or the blow may have ended the turn already. Only if the same hero is still
        // acting is the turn skipped, or the next one would lose theirs.
        if (AwaitHero() && &Acting().object == &hero) Press(*Shown().InBattle().skipTurnButton);
        stage.Frames(30);
    }
    ASSERT_TRUE(Await("Arts"));
    stage.Frames(200);
    Look("lesson_arts");
    ASSERT_TRUE(AwaitHero());
    Press(*Fight().quickSlots->Child(0));
    stage.Frames(30);
    EXPECT_TRUE(Fight().abilityInProgress || Step() != "Arts") << "it does what it says";
    // Drops the ability that was begun, so that it does not stand in the way of what follows.
    Fight().combatAbilities->ResetButton(true);
    // Using the ability may have brought the lesson on already, and then there is nothing to
    // continue.
    if (Step() == "Arts") Press(*Button("Continue"));
    ASSERT_TRUE(Await("Way out"));
    stage.Frames(200);
    Look("lesson_way_out");
    // The neighbouring field towards x = 0: from x = 3 it is 2, from x = -3 it is -2.
    const Vec2 stand = Acting().object.Position(), next = stand + Vec2(stand.x > 0 ? -1 : 1, 0);
    ClickOn(next);
    stage.Frames(30);
    EXPECT_EQ(Vec2(Acting().object.Position()), next) << "the press that puts this one away counts";
    EXPECT_FALSE(Panel().activeTutorial);
    EXPECT_FALSE(IsOn(Panel().object));
    EXPECT_FALSE(Scene().inTutorial);
    EXPECT_FALSE(Fight().testing);
    ASSERT_TRUE(AwaitHero());
}

// A load in the middle of a line leaves nothing of it for the next battle.
TEST_F(Lessons, BeginWithTheirFirstWordsAfterALoad) {
    Saved().SaveSlot(2);
    Saved().FinishSaving();
    // Starts a new battle and asks for the lesson. It serves before and after the load, so both
    // come to the first step in the same way.
    const auto ask = [&] {
        Meet({"cave_rat_1-1"});
        ASSERT_TRUE(AwaitHero());
        Press(*Shown().combatTooltipButton);
        Press(*Tracker::ST->binaryChoiceController->yesButton);
        ASSERT_TRUE(Await("Turns"));
    };
    const auto words = [] { return Panel().displayText2->text; };
    ask();
    const std::string first = words();
    Press(*Button("Continue"));
    ASSERT_TRUE(Await("Steps"));
    // If the words had not changed by now, finding the first ones after the load would prove
    // nothing.
    ASSERT_NE(words(), first);
    ASSERT_TRUE(Saved().LoadSlot(2));
    stage.Frames(90);
    ask();
    EXPECT_EQ(words(), first);
}

// Each page explains itself, and its lesson ends with it.
TEST_F(Lessons, ExplainEachPageOfTheSheet) {
    // The lesson by the fire still stands at "Chest" while the pages explain themselves. Each of
    // their lessons comes in between, and the last check wants the first one back.
    Press(*Shown().ui_playerSlots[0]);
    Object& sheet = *Shown().inventoryUIElements[0];
    Press(*sheet.Child("Help"));
    ASSERT_TRUE(Await("Bags"));
    stage.Frames(150);
    Look("page_bags");
    Press(*Shown().Bags().ItemInvSlot[0]);
    ASSERT_TRUE(Await("Dressing"));
    Press(*sheet.Child("Learning"));
    EXPECT_NE(Step(), "Dressing") << "nobody sees the things any more";
    Object& growth = *sheet.Child("Growth");
    // Each tab has a page with a help button of its own, but three of them lead to the same step.
    // "Practice" is the only one that differs.
    for (const auto& [tab, step] : {std::pair{"Skills", "Practice"}, {"Abilities", "Teachers"}, {"Spells", "Teachers"}, {"Traits", "Teachers"}}) {
        SCOPED_TRACE(tab);
        Press(*growth.Child(tab));
        Press(*growth.Child(std::string(tab) + " Page")->Child("Help"));
        ASSERT_TRUE(Await(step));
        stage.Frames(150);
        Look(std::string("page_") + tab);
    }
    Press(*Button("Continue"));
    ASSERT_TRUE(Await("Quick bar"));
    stage.Frames(150);
    Look("page_bar");
    InputEvents::Press(KeyCode::I);
    stage.Frames(5);
    InputEvents::Release(KeyCode::I);
    EXPECT_NE(Step(), "Quick bar") << "nor what the hero can do";
    Press(*sheet.Child("Formation"));
    Object& formation = *Shown().formationUIElements[0];
    Press(*formation.Child("Help"));
    ASSERT_TRUE(Await("Ranks"));
    stage.Frames(150);
    Look("page_formation");
    Press(*formation.Child("Close"));
    EXPECT_EQ(Step(), "Chest") << "the world is taught on";
}

// A page that explains itself, and a member who makes a remark, leave the lesson its own words.
TEST_F(Lessons, SpeakOneAtATime) {
    const auto words = [] { return Panel().displayText3->text; };
    ASSERT_TRUE(Await("Chest"));
    Press(*Button("Continue"));
    ASSERT_TRUE(Await("Portrait"));
    // The remark is started while a lesson is being told, to see whether its words get mixed up
    // with those of the steps that follow.
    Variables().StartChatter(0, "I could stay at this fire for ever.", 0);
    stage.Frames(10);
    Press(*Shown().ui_playerSlots[0]);
    ASSERT_TRUE(Await("Wearing"));
    stage.Frames(20);
    Press(*Shown().inventoryUIElements[0]->Child("Help"));
    ASSERT_TRUE(Await("Bags"));
    stage.Frames(200);
    EXPECT_THAT(words(), testing::HasSubstr("All that the party carries"));
    // This ends only the lesson of the page. The one it interrupted has to return with its own
    // words, not with what was said last.
    Press(*Button("Enough"));
    ASSERT_TRUE(Await("Wearing"));
    stage.Frames(200);
    EXPECT_THAT(words(), testing::HasSubstr("Press a thing to read about it"));
    Locales::Select(*Locales::Find("fr"));
    stage.Frames(200);
    EXPECT_THAT(words(), testing::Not(testing::HasSubstr("Press a thing"))) << "it is said again in the language chosen meanwhile";
    // The language is selected for the whole program and has to be set back. Only expectations
    // stand between the two selections, so a failure there does not skip this.
    Locales::Select(*Locales::Find("en"));
}

// Whoever opens the bags too early, and asks about them, is still led to the chest.
TEST_F(Lessons, KeepTheRingOnTheGoal) {
    ASSERT_TRUE(Await("Chest"));
    // The first round just opens and closes the bags, the second also asks for help, whose lesson
    // takes the place of the one about the chest for a while.
    for (const bool asks : {false, true}) {
        Press(*Shown().ui_playerSlots[0]);
        if (asks) Press(*Shown().inventoryUIElements[0]->Child("Help"));
        stage.Frames(100);
        Press(*Shown().inventoryUIElements[0]->Child("Close"));
        stage.Frames(300);
        EXPECT_EQ(Step(), "Chest");
        EXPECT_TRUE(IsOn(Handle<Object>(Panel().uiCircle->object))) << asks;
    }
}

// What is only to be read goes on by any key that confirms. What asks for something does not.
TEST_F(Lessons, AreReadByKeys) {
    ASSERT_TRUE(Await("Chest"));
    const auto tap = [&](KeyCode key) {
        InputEvents::Press(key);
        stage.Frames(2);
        InputEvents::Release(key);
        stage.Frames(3);
    };
    tap(KeyCode::Tab);                              // plays by keys
    tap(KeyCode::Tab);
    // The step at the chest wants the chest opened, so a key that confirms must not pass it.
    tap(KeyCode::Return);
    EXPECT_EQ(Step(), "Chest");
    for (const KeyCode key : {KeyCode::Return, KeyCode::Space}) {
        // CycleTutorial goes one step further, so index 2 leads to "Spells" at 3. The second key
        // needs this too, because the first has moved the lesson on to "Camp".
        Panel().activeTutorial->currentIndex = 2;   // before the spells
        Panel().activeTutorial->CycleTutorial();
        ASSERT_TRUE(Await("Spells"));
        EXPECT_THAT(Panel().displayText1->text, testing::HasSubstr("Press E to see what everybody can cast"));
        tap(key);
        EXPECT_EQ(Step(), "Camp");
        // The key that turned the page must not also set off an interaction in the world.
        EXPECT_FALSE(Shown().interactionJoystick->interactionJoystickInUse);
    }
}

// Whoever has nothing to wear finds something plain to try it with, but not again and again.
TEST_F(Lessons, GiveNothingTwice) {
    const auto countCrooks = [] {
        int count = 0;
        for (const Ref<ItemBase>& item : Party().inventoryItems) count += item->prefabName == "shepherds_crook_1-1";
        return count;
    };
    // Empties the first slot of the bag, whatever lies there. The checks that follow it make sure
    // that this was the crook.
    const auto putAway = [] { Shown().Bags().ReplaceItemWithBlank(Party().inventoryHolder->Child(0), Party().inventoryHolder, 0, true); };
    putAway();
    ASSERT_EQ(countCrooks(), 0);
    Press(*Shown().ui_playerSlots[0]);
    Press(*Shown().inventoryUIElements[0]->Child("Help"));
    ASSERT_TRUE(Await("Bags"));
    // With no crook left, asking for help has to bring exactly one.
    EXPECT_EQ(countCrooks(), 1);
    Press(*Button("Continue"));
    ASSERT_TRUE(Await("Dressing"));
    // The new one is put away while the lesson is still going on, which must not bring a third.
    putAway();
    stage.Frames(10);
    EXPECT_EQ(countCrooks(), 0);
}

// Progress is saved, and what was waved away stays away.
TEST_F(Lessons, GoOnWhereThePlayerLeftOff) {
    // Saving is finished before the slot is loaded, and 90 frames follow for the world to be there
    // again.
    const auto saveAndLoad = [&] {
        Saved().SaveSlot(2);
        Saved().FinishSaving();
        EXPECT_TRUE(Saved().LoadSlot(2));
        stage.Frames(90);
    };
    ASSERT_TRUE(Await("Chest"));
    Leader().object.SetPosition({30, -35, -1});                 // far from where it began
    saveAndLoad();
    ASSERT_TRUE(Await("Chest"));
    Press(*Button("Continue"));
    ASSERT_TRUE(Await("Portrait"));
    saveAndLoad();
    ASSERT_TRUE(Await("Portrait"));
    Press(*Button("Enough"));
    EXPECT_FALSE(Panel().activeTutorial);
    saveAndLoad();
    // Long enough for a lesson to come back if "Enough" had not been saved along with the
    // progress.
    stage.Frames(400);
    EXPECT_FALSE(Panel().activeTutorial);
    EXPECT_FALSE(IsOn(Panel().object));
}

} // namespace
