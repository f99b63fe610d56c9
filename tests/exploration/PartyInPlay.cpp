/*
 * Plays the party's windows and walks through the running game, mostly by pressing what a player
 * would press. Each test reaches the game through the fixture's accessors, acts, lets frames pass
 * where the game needs time, and then reads the state of the panels, the party or the path. The
 * order of steps matters, since a press works on what the previous one has opened.
 */
#include "core/HeroBase.h"
#include "core/Services.h"
#include "input/DismissController.h"
#include "lifecycle/Database.h"
#include "platform/Collider.h"
#include "platform/Label.h"
#include "platform/Time.h"
#include "rules/EntityStats.h"
#include "rules/Leveler.h"
#include "tests/Play.h"
#include "tutorial/TutorialManager.h"

// The windows of the party, as players find them in the game.
namespace {

using PartyInPlay = Play;

TEST_F(PartyInPlay, AHeroIsSentAway) {
    // The permission is given on the saved record of the third hero, before the slot is pressed.
    Saved()._heroBase[2]->canBeDismissed = true;
    Press(*Shown().ui_playerSlots[2]);
    const Handle<Object> dialog = Shown().dismissController->object;
    // The question is put twice. "No" must leave three members, which the second round confirms
    // before "Yes" takes one away.
    for (const char* answer : {"No", "Yes"}) {
        Press(*Shown().ui_playerSlots[2]->Child(0));
        ASSERT_TRUE(dialog->IsActiveInScene());
        Look("dismissal");
        EXPECT_EQ(Party().partyMembers.Count(), 3);
        Press(*dialog->Child(answer));
        EXPECT_FALSE(dialog->IsActiveInScene());
    }
    EXPECT_EQ(Party().partyMembers.Count(), 2);
    EXPECT_FALSE(Shown().ui_playerSlots[2]->IsActive());
}

// Each remark is made once in a game, and again in the next.
TEST_F(PartyInPlay, SomebodyRemarksOnANewLeader) {
    // Drags a portrait onto the first slot. The frames between press, move and release let the
    // game see them as separate events, and the 90 after them give a remark time to appear. A
    // hidden panel counts as silence and returns an empty text.
    const auto exchange = [&](int slot) {
        InputEvents::MovePointer(Shown().ui_playerSlots[slot]->Position());
        InputEvents::Press(KeyCode::Mouse0);
        stage.Frames(2);
        InputEvents::MovePointer(Shown().ui_playerSlots[0]->Position());
        stage.Frames(2);
        InputEvents::Release(KeyCode::Mouse0);
        stage.Frames(90);
        const TutorialManager& panel = *Tracker::ST->tutorialManager;
        return panel.object.IsActiveInScene() ? panel.displayText->text : "";
    };
    for (int game = 0; game < 2; ++game) {
        GoTo("town_Dizaruz_indoors", {-10, 16});            // no lesson is on show there
        // A set drops repetitions, so five exchanges must bring three different remarks and at
        // least one silence, in whatever order they come.
        std::set<std::string> heard;
        for (int i = 0; i < 5; ++i) {
            heard.insert(exchange(1));
            stage.Frames(600);
        }
        EXPECT_EQ(heard, (std::set<std::string>{"", "Lead on. You know the way home better than I do.", "Led by a nose. I have trusted worse instruments.", "Woof!"}));
        // A new game must make the remarks available again, so the second round expects the same
        // set as the first.
        Saved().NewGame();
        stage.Frames(90);
    }
}

TEST_F(PartyInPlay, TheChoiceOfHeroesCanBeClosed) {
    Party().PopulateCharacterChocies("Zezu");
    stage.Frames(2);
    const Handle<Object> panel = Shown().charSelectMenu;
    EXPECT_EQ(panel->ChildCount(), 4 + 3);
    Look("heroes");
    // The panel is filled again without being closed in between, so each choice has to replace the
    // one before.
    Party().PopulateMonsterChoicesVevura();
    Look("tracks");
    Party().PopulateMonsterChoices();
    Look("monsters");
    Press(*panel->Child("_Words")->Child("Close"));
    EXPECT_FALSE(panel->IsActive());
    // Closing the panel must leave time running at its normal pace.
    EXPECT_EQ(Time::scale, 1);
}

// Something lives in the lake of the caverns, and the road goes on behind it.
TEST_F(PartyInPlay, GoesAroundWaterWhereSomethingLives) {
    PlayerController& leader = Leader();
    // Both walks start from the same place, so the first cannot influence the second. The result
    // tells whether one step or more of the planned path lies in water.
    const auto walkTo = [&](Vec2 goal) {
        leader.object.SetPosition({28, -33, -1});
        leader.clickPointFloat = goal;
        leader.GoToLocation(true);
        bool isWet = false;
        for (const Vec2& step : leader.movementList) isWet |= bool(Physics::At(step, Layers::Named({"Water"})));
        // An empty path would count as dry and let the first check below succeed without any walk.
        EXPECT_FALSE(leader.movementList.IsEmpty());
        return isWet;
    };
    // The first goal lies level with the start, 16 to the right, and has to be reached on dry
    // ground. The second path may enter the water.
    EXPECT_FALSE(walkTo({44, -33}));
    EXPECT_TRUE(walkTo({36, -32})) << "whoever wants to bathe may";
}

// A tenth more life is more with each level, and at once.
TEST_F(PartyInPlay, SharesGrowWithTheLevel) {
    EntityStats& hero = *Party().allCharacterStats[0];
    // The trait is given once, before the loop, so what changes afterwards comes from the rise in
    // level.
    Party().AddTraitsToHero(0, {"Hearty"});
    for (int i = 0; i < 3; ++i) {
        Tracker::ST->leveler->UpdateLVL(hero.object, 300, false);
        // The expected share is worked out anew from the present maxHP. A share kept from the
        // former level would fall behind and fail.
        EXPECT_EQ(hero.modMaxHP, HalfEven(hero.maxHP / 10)) << "level " << hero.LVL;
    }
}

} // namespace
