/*
 * Plays the beginning of the story from the title screen to the fire in the caves, then goes back
 * to an earlier save; a second test skips the opening talk while it is being written out. Begin()
 * makes the hero, Listen() reads through a conversation, and Walk() and Tap() give clicks and
 * keys. Each stage starts where the last one ended, so their order can't be changed. Waits for the
 * game have a limit of frames or tries, so a story that gets stuck fails at a check instead of
 * hanging.
 */
#include "combat/CombatCycler.h"
#include "core/HeroBase.h"
#include "core/Services.h"
#include "input/BinaryChoiceController.h"
#include "platform/Widgets.h"
#include "story/ScrollController.h"
#include "tests/Play.h"
#include "ui/Bag.h"
#include "ui/BattleControls.h"
#include "world/EntityController.h"

namespace {

// The way into the story, by presses alone: along the road, through the first battle, down the slide to the fire.
struct HillRoad : AtTitle {
    ScrollController& Scroll() { return *Shown().scrollController; }
    void Begin() {
        Press(*Object::FindActive("title_screen")->Child("Menu")->Child("New Game"));
        Press(*Tracker::ST->binaryChoiceController->yesButton);         // lessons are taught beside all this, and stop nobody
        Object& sheet = *Shown().characterCreationUI;
        stage.Frames(150);
        Look("road_creation");
        Press(*sheet.Child("Roll"));
        Press(*sheet.Child("Accept"));
        stage.Frames(60);
    }
    // Reads on, and takes the first answer.
    void Listen(const char* picture) {
        for (int i = 0; i < 400 && !Scroll().object.IsActive(); ++i) stage.Frames();
        ASSERT_TRUE(Scroll().object.IsActive()) << picture;
        stage.Frames(100);
        Look(picture);
        // A conversation is over when the scroll closes or when it leads into a battle, already
        // begun or about to. The check after the loop repeats this condition to tell a real end
        // from 200 tries used up.
        for (int i = 0; i < 200 && Scroll().object.IsActive() && !Scene().inCombat && !Leader().enteringBattle; ++i) {
            // While answers are offered one has to be pressed; otherwise a click on the screen
            // reads on.
            if (Scroll().selectingOptions) Press(*Scroll().tempButtonHolder->Child("0"));
            else InputEvents::Click({640, 300});
            stage.Frames(12);
        }
        EXPECT_FALSE(Scroll().object.IsActive() && !Scene().inCombat && !Leader().enteringBattle) << picture;
    }
    void Tap(KeyCode key) {
        InputEvents::Press(key);
        // The key stays down for two frames, so that the game has frames in which to see it held.
        stage.Frames(2);
        InputEvents::Release(key);
        stage.Frames(60);
    }
    void Walk(Vec2 way, int steps) {
        for (; steps > 0; --steps) {
            // The goal is reckoned from where the leader stands now, so a step cut short doesn't
            // shift the ones after it by more than it lost.
            ClickOn(Vec2(Leader().object.Position()) + way);
            stage.Frames(70);
        }
    }
};

TEST_F(HillRoad, LeadsUnderTheHill) {
    Begin();
    Listen("road_talk");
    EXPECT_TRUE(Shown().buttonLineUp[0]->IsActive());
    Walk({5, 0}, 4);
    Look("road_on");
    // Goes on in short steps and stops as soon as the scroll opens, since the exact place where
    // the talk begins isn't fixed here.
    for (int i = 0; i < 8 && !Scroll().object.IsActive(); ++i) Walk({4, 0}, 1);
    Listen("road_noon");
    // There is no combatCycler before the battle, so it is tested before roundBegun is read.
    for (int i = 0; i < 900 && !(Scene().combatCycler && Scene().combatCycler->roundBegun); ++i) stage.Frames();
    ASSERT_TRUE(Scene().combatCycler);
    EXPECT_EQ(Scene().combatCycler->enemiesList.Count(), 1);
    Press(*Shown().object.Child("Choice")->Child("Yes"));       // and then listens to no word of the lesson
    Look("road_battle");
    Display::Close();
    Display::Close();
    for (int i = 0; i < 6000 && !UIController::IsShown(Shown().combatResolutionUIElements); ++i) {
        stage.Frames();
        // Asks for the automatic turn at frames 0, 40, 80 and so on, and only while its button can
        // be used, until the result is shown.
        if (i % 40 == 0 && IsOn(Shown().InBattle().autoTurnButton)) Press(*Shown().InBattle().autoTurnButton);
    }
    ASSERT_TRUE(UIController::IsShown(Shown().combatResolutionUIElements));
    stage.Frames(60);
    Look("road_won");
    Press(Shown().Bags().combatContinue->object);
    stage.Frames(60);
    if (IsOn(Shown().object.Child("Choice"))) Press(*Shown().object.Child("Choice")->Child("Yes"));       // and then listens to no word of the lesson         // leaves the loot
    stage.Frames(180);
    EXPECT_EQ(Scene().sceneName, "underground_Zezivarod_Caverns_lvl1");
    EXPECT_EQ(Party().partyMembers.Count(), 1);
    Listen("ledge_talk");
    Look("ledge");
    // Saves on the ledge with one member in the party. F9 further down returns to this moment,
    // which is why the party shrinks from three to one there.
    Tap(KeyCode::F5);
    const Handle<Object> slide = Object::FindActive("The slide");
    // The ledge lies above y = 0 and the fire below it. A click may not lead all the way down, so
    // it is repeated up to five times, with 240 frames for each.
    for (int i = 0; i < 5 && Leader().object.Position().y > 0; ++i) { ClickOn(slide->Position()); stage.Frames(240); }
    EXPECT_LT(Leader().object.Position().y, 0);
    Listen("fire_talk");
    stage.Frames(60);
    Look("fire");
    EXPECT_EQ(Party().partyMembers.Count(), 3);
    EXPECT_TRUE(IsOn(Shown().buttonLineUp[FieldRow::Camp]));

    // Back on the ledge nobody has a tent yet.
    Tap(KeyCode::F9);
    stage.Frames(60);
    Look("ledge_again");
    EXPECT_EQ(Party().partyMembers.Count(), 1);
    for (const int later : {FieldRow::Camp, FieldRow::Action}) EXPECT_FALSE(IsOn(Shown().buttonLineUp[later])) << later;
}

TEST_F(HillRoad, CanBeSkippedInTheMiddleOfAWord) {
    Begin();
    // Waits for the text to be part way through its animation, as that is the moment at which
    // skipping has to work.
    for (int i = 0; i < 400 && !Scroll().animatingText; ++i) stage.Frames();
    ASSERT_TRUE(Scroll().animatingText);
    Press(*Saved().skipButton);
    stage.Frames(120);
    // Skipping must leave nothing behind: the next conversation has to open as usual, and the
    // scene has to take clicks once it is over.
    ClickOn(Object::FindActive("Obelisk")->Position());
    Listen("next_speech");
    EXPECT_TRUE(Scene().TakesClicks());
}

} // namespace
