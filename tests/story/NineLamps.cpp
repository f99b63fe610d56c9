/*
 * Walks the party past nine lamps, whose state is the flag list keyStones in Progress(), and then
 * plays the end of the chapter on the hill. The tests share a fixture that reads this list and
 * waits beside a lamp until its flag is set. The first goes from scene to scene until the way up
 * opens, the second comes from other sides, the third asks for the quest when the work is already
 * done, and the fourth leads from the moth through the talk at the flame to the save and the
 * credits.
 */
#include "tests/story/Talks.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "platform/Files.h"
#include "presentation/DayNightController.h"
#include "presentation/ToggleLight.h"
#include "tutorial/TutorialManager.h"
#include "world/EntityController.h"

namespace {

struct NineLamps : Talks {
    // The conditions run from left to right: the list may be missing or still short, and an index
    // past its end must not be read. With five entries lamp 4 is looked up, while lamp 5 gives
    // false because 5 > 5 does not hold.
    static bool Burns(int lamp) { return Progress().keyStones && Progress().keyStones.Count() > lamp && Progress().keyStones[lamp]; }
    // One press beside it; then it takes its time.
    void WalkUpTo(Vec2 lamp, int number) {
        // One press, then up to 900 waits that end as soon as the flag is set. A lamp that burns
        // already ends the wait at once, so the leader may not have moved by then.
        ClickOn(lamp);
        for (int i = 0; i < 900 && !Burns(number); ++i) stage.Frames();
        EXPECT_TRUE(Burns(number)) << "lamp " << number;
    }
};

// Each lamp of the old road can be lit by whoever comes that far, and all nine open the way up the hill.
TEST_F(NineLamps, OpenTheWayToTheWhiteHill) {
    GoTo({51, -12}, "underground_Zezivarod_Caverns_lvl1");
    Tracker::ST->toggleLight->torchStatus = true;
    WalkUpTo({49, -12}, 0);
    Look("lamp_caverns");
    EXPECT_FALSE(IsOn(Shown().upperLeftButtons[0])) << "nothing can be pressed meanwhile";
    stage.Frames(240);
    EXPECT_TRUE(IsOn(Shown().upperLeftButtons[0]));
    EXPECT_TRUE(IsOn(Shown().buttonLineUp[2]));
    Progress().keyStones[2] = true;                     // the twelfth jar did that

    GoTo({14, 14}, "indoor_Tethrys_door1");
    Look("tethrys");
    TalkTo("filer_1-1");
    for (const char* word : {"job", "ledger", "claim"}) AskAbout(word);
    CloseBook();
    WalkUpTo({17, 14}, 4);
    GoTo({22, 28}, "underground_Bleak_Halls_lvl1");
    Look("bleak_halls");
    Object::FindActive("beholder_lesser_1-1/a")->Destroy();
    stage.Frames(2);
    // WalkUpTo presses once, so this first leg is walked by hand, with 90 frames to get there
    // before the press at the lamp.
    ClickOn({22, 26});
    stage.Frames(90);
    WalkUpTo({26, 27}, 5);
    GoTo({9, 12}, "outdoor_Gammon_door1");
    Look("gammon");
    TalkTo("aunt_suet_1-1");
    for (const char* word : {"job", "supper"}) AskAbout(word);
    CloseBook();
    stage.Frames(30);
    HearOut();                                          // everybody sits down first
    WalkUpTo({13, 13}, 6);
    GoTo({17, 12}, "underground_Miala_door1");
    Look("miala");
    TalkTo("sleeper_1-1");
    AskAbout("fog");
    EXPECT_TRUE(Burns(8));
    CloseBook();
    GoTo({7, 8}, "underground_Miala_door1");
    WalkUpTo({7, 6}, 7);

    // The one under your own window wants to be lit at dusk.
    Clock().currentTimeOfDay = 0.9f;
    GoTo({26, 3}, "outdoor_Zezivarod_Vale");
    WalkUpTo({28, 4}, 1);
    Look("lamp_window");
    stage.Frames(240);
    // The lamp burns by now, so crossing its spot at {28, 4} and coming back must not hold the
    // leader up: he has 150 frames for each leg.
    for (const Vec2 place : {Vec2{24, 4}, Vec2{28, 4}, Vec2{24, 4}}) {
        ClickOn(place);
        stage.Frames(150);
        EXPECT_LT(Distance(Vec2(Leader().object.Position()), place), 1.5f) << "whoever comes by again walks on";
    }
    GoTo({17, 22}, "outdoor_Zezivarod_Vale");
    Look("hill_road");
    // The steps above saw to lamps 0, 2, 4, 5, 6, 8, 7 and 1. Lamp 3 is still dark, and eight of
    // nine must not open the way.
    EXPECT_FALSE(Object::FindActive("To the White Hill")) << "one lamp is missing";
    Progress().keyStones[3] = true;
    stage.Frames(2);
    ClickOn({17, 25});
    for (int i = 0; i < 900 && Scene().sceneName != "outdoor_White_Hill"; ++i) stage.Frames();
    EXPECT_EQ(Scene().sceneName, "outdoor_White_Hill");
    stage.Frames(60);
    Look("white_hill");
}

// Also from where others seldom come: from box five, and from behind the house.
TEST_F(NineLamps, CanBeLitFromEverySide) {
    struct Case { int lamp; const char* place; Vec2 side; };
    // Nothing is pressed here: being set down at this side has to be enough, and the loop below
    // merely waits.
    for (const Case& c : {Case{5, "underground_Bleak_Halls_lvl1", {28, 26}}, Case{1, "outdoor_Zezivarod_Vale", {28, 6}}}) {
        Clock().currentTimeOfDay = 0.9f;
        GoTo(c.side, c.place);
        if (const Handle<Object> listener = Object::FindActive("beholder_lesser_1-1/a")) listener->Destroy();
        for (int i = 0; i < 900 && !Burns(c.lamp); ++i) stage.Frames();
        EXPECT_TRUE(Burns(c.lamp)) << "lamp " << c.lamp;
    }
}

// Odvar can be asked about them when all of them burn, too, and when the story is told: what is done counts.
TEST_F(NineLamps, AreAcceptedWhileAllBurn) {
    Progress().keyStones = newList;
    for (int i = 0; i < 9; ++i) Progress().keyStones.Add(true);
    // Answers whether the quest was on offer. The button is read before it is pressed, since it
    // goes away once the quest is accepted.
    const auto ask = [this] {
        TalkTo("farmer_1-1");
        if (IsOn(Shown().alertScroll)) CloseAlert();
        Press(Book().questButton->object);
        AskAbout("Nine Lamps");
        EXPECT_EQ(Book().displayText->text.find("Dry wicks"), std::string::npos);
        const bool isOffered = Book().acceptQuestButton->IsActiveInScene();
        if (isOffered) Press(*Book().acceptQuestButton);
        if (IsOn(Shown().alertScroll)) CloseAlert();
        CloseBook();
        return isOffered;
    };
    // Looked up anew at each call, because the quest is removed below and then given again.
    const auto quest = [] { return Quests::Held("Nine Lamps"); };
    EXPECT_TRUE(ask());
    ASSERT_TRUE(quest());
    EXPECT_TRUE(quest()->phases[0]->completed);
    EXPECT_FALSE(quest()->completed);
    Progress().completedChapter1 = true;
    EXPECT_FALSE(ask());
    EXPECT_TRUE(quest()->completed) << "it was left open";
    Saved()._myQuests.Remove(quest());
    EXPECT_TRUE(ask());
    EXPECT_TRUE(quest() && quest()->completed);
}

// The moth must be gone. Whoever puts out the lamp is seen, and the chapter ends with a save of its own.
TEST_F(NineLamps, TheLastOneIsPutOut) {
    Quests::Give(Quests::Authored("Nine Lamps"), false, false);
    GoTo({6, 5}, "outdoor_White_Hill");
    ClickOn({8, 5});
    stage.Frames(120);
    EXPECT_TRUE(Quests::Held("Nine Lamps")->phases[0]->completed);
    GoTo({12, 23}, "outdoor_White_Hill");
    EXPECT_TRUE(Scroll().object.IsActive()) << "the moth is seen first";
    HearOut();
    Leader().combatSafety = 60;
    ClickOn({20, 21});
    stage.Frames(360);
    EXPECT_FALSE(Scroll().object.IsActive());
    const auto isExplained = [] { return Tracker::ST->tutorialManager->displayText->text.find("circles his lamp") != std::string::npos; };
    EXPECT_TRUE(isExplained());
    Variables().EndChatter();
    // Without this the second check could find the text of the first visit and prove nothing.
    Tracker::ST->tutorialManager->displayText->text.clear();
    for (const Vec2 place : {Vec2{26, 21}, Vec2{21, 21}}) {
        Leader().combatSafety = 60;
        ClickOn(place);
        stage.Frames(240);
    }
    EXPECT_TRUE(isExplained()) << "each time";
    const Vec2 flame{22, 25.3f}, farOff{14, 23};
    // The far spot comes first and is reached; the press on the flame must then leave the leader
    // exactly there.
    for (const Vec2 place : {farOff, flame}) {
        Leader().combatSafety = 60;
        ClickOn(place);
        stage.Frames(180);
        EXPECT_EQ(Vec2(Leader().object.Position()), farOff) << "no press leads past the moth";
    }
    Object::FindActive("vascatar_1-1/a")->Destroy();
    stage.Frames(60);
    ClickOn(flame);
    for (int i = 0; i < 400 && !Scroll().object.IsActive(); ++i) stage.Frames();
    // Reads on until answers are shown or the scroll is shut, with a press at every eighth turn,
    // which is 32 frames apart. Given an answer it presses that button; given null it just reads
    // to the end.
    const auto readOn = [&](const char* answer) {
        for (int i = 0; i < 200 && !Scroll().selectingOptions && Scroll().object.IsActive(); ++i) {
            if (i % 8 == 0) InputEvents::Click({640, 300});
            stage.Frames(4);
        }
        if (!answer) return;
        ASSERT_TRUE(Scroll().selectingOptions) << answer;
        Look("great_lamp_" + std::string(answer));
        Press(*Scroll().tempButtonHolder->Child(answer));
    };
    readOn("1");
    readOn("1");
    readOn(nullptr);
    EXPECT_FALSE(Scroll().object.IsActive());
    EXPECT_FALSE(Scene().disableAllClicking);
    EXPECT_TRUE(Progress().completedChapter1);
    EXPECT_TRUE(Quests::Held("Nine Lamps")->completed);
    stage.Frames(60);
    // The save has to be finished before its file is looked for.
    Saved().FinishSaving();
    EXPECT_TRUE(Files::Exists(Saved().NewSavePath(12)));
    ASSERT_TRUE(UIController::IsShown(Shown().creditsUIElements));
    Look("credits");
    EXPECT_FALSE(IsOn(Shown().alertScroll)) << "news wait until the end is told";
    Press(*Shown().creditsUIElements[0]->Child("Close"));
    stage.Frames(5);
    for (const char* quest : {"Seeking The Light", "Nine Lamps"}) {
        EXPECT_EQ(Shown().alertController->displayText->text, quest) << "no news hide those of another quest";
        Press(*Shown().alertController->continueButton);
    }
    EXPECT_TRUE(Scene().TakesClicks());
    TalkTo("Renault_1-1");
    EXPECT_NE(Book().displayText->text.find("You have grown"), std::string::npos) << Book().displayText->text;
    AskAbout("job");
    EXPECT_NE(Book().displayText->text.find("evening company"), std::string::npos) << Book().displayText->text;
    CloseBook();
    stage.Frames(120);
    Look("after_the_end");

    // The save must have been written after both quests were completed, or one of them would be
    // open again here.
    ASSERT_TRUE(Saved().LoadSlot(Database::chapterEnd));
    stage.Frames(90);
    for (const char* quest : {"Seeking The Light", "Nine Lamps"}) EXPECT_TRUE(Quests::Held(quest) && Quests::Held(quest)->completed) << quest << " for whoever goes on from the end";
}

} // namespace
