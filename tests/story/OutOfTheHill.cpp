/*
 * Plays what the party meets early on: the fire that gives the dog his name, a button that flies
 * to its row, and Odvar, who calls to strangers on the road in the vale. The talks are driven
 * through the scroll, by waiting for it and clicking until answers are shown or it shuts. Three
 * tests share one approach, from {15, 14} toward {21, 12}, and differ in the hour or the quest
 * step that is set before it.
 */
#include "tests/Play.h"
#include "core/Services.h"
#include "exploration/LoadNewArea.h"
#include "core/ParserQuests.h"
#include "platform/Label.h"
#include "presentation/DayNightController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "story/DialogueGraph.h"
#include "story/AlertController.h"
#include "story/QuestBase.h"
#include "story/Quests.h"
#include "story/ScrollController.h"

// Until he is found, the dog is just that.
TEST_F(AtTitle, TheFireBringsTheNameBack) {
    Saved().PlayIntro();
    stage.Frames(90);
    GoTo("underground_Zezivarod_Caverns_lvl1", {15, -34});
    ScrollController& scroll = *Shown().scrollController;
    scroll.OpenScroll(Content::Load<DialogueGraph>("first_fire"), {});
    std::string heard;
    // New text takes the place of the old, so it is collected at every turn and clicked on at
    // every second, after it has been read. Repeated lines do no harm, since the check below just
    // searches the whole.
    for (int i = 0; i < 60 && !scroll.selectingOptions; ++i) {
        stage.Frames(8);
        if (scroll.displayText) heard += scroll.displayText->text + "\n";
        if (i % 2) InputEvents::Click({640, 300});
        if (i == 16) Look("first_fire");
    }
    for (const char* words : {"Dog: ", "his name: Zezu."}) EXPECT_NE(heard.find(words), std::string::npos) << heard;
}

// Whatever the story gives stays with the row that it belongs to.
TEST_F(AtTitle, ANewButtonWaitsBehindTheMenu) {
    // Escape is pressed and let go in separate frames, so that each turn counts as a new press,
    // and this is repeated because the menu may not open or shut at once.
    const auto turnMenu = [this](bool opens) {              // as soon as it can be
        for (int i = 0; i < 60 && Shown().screenIsCoveredByMenu != opens; ++i) {
            InputEvents::Press(KeyCode::Escape);
            stage.Frames();
            InputEvents::Release(KeyCode::Escape);
            stage.Frames();
        }
        ASSERT_EQ(Shown().screenIsCoveredByMenu, opens);
    };
    Saved().PlayIntro();
    // Stops as soon as a button is in flight, because the menu has to be opened before it lands.
    // Until then the first answer is taken wherever there is one.
    for (int i = 0; i < 300 && Shown().flyingButtons.IsEmpty(); ++i) {
        stage.Frames(4);
        const Object& answers = *Shown().scrollController->tempButtonHolder;
        if (answers.ChildCount() > 0) Press(*answers.Child(0));
        else if (Scene().dialogueOpen) InputEvents::Click({640, 300});
    }
    turnMenu(true);
    EXPECT_FALSE(Shown().flyingButtons.IsEmpty());
    stage.Frames(120);
    // The flight ends behind the menu, yet the button shows up in its row only when the menu is
    // shut.
    EXPECT_TRUE(Shown().flyingButtons.IsEmpty());
    EXPECT_FALSE(IsOn(Shown().buttonLineUp[1]));
    turnMenu(false);
    EXPECT_TRUE(IsOn(Shown().buttonLineUp[1]));
}

// Who meets a monster where somebody would speak hears it later.
TEST_F(Play, ABattleTakesNoTalkAway) {
    GoTo("outdoor_Zezivarod_Vale", {15, 14});
    EntityController& beetle = *Object::FindActive("bean_beetle_1-1/a")->Get<EntityController>();
    // The beetle is held still and awake, and both sides get a combatSafety of -1, where other
    // tests set 60 to be left in peace. Put on one spot, they must then start a battle.
    beetle.moves = false;
    beetle.movementList.Clear();
    beetle.entityState->sleeping = false;
    Leader().combatSafety = beetle.entityState->combatSafety = -1;
    for (Object* one : {&Leader().object, &beetle.object}) one->SetPosition({19, 12, -1});
    Leader().pos = beetle.pos = beetle.object.Position();
    for (int i = 0; i < 30 && !Leader().enteringBattle; ++i) stage.Frames();
    ASSERT_TRUE(Leader().enteringBattle);
    EXPECT_TRUE(Object::FindActive("Out of the hill"));
}

// Whoever knows him already is no stranger on his road.
TEST_F(Play, OdvarCallsStrangersOnly) {
    QuestPhaseBase& daylight = *Quests::Held("Seeking The Light")->phases[0];
    // With this step done, the press that opens the scroll in the tests below has to open nothing.
    daylight.completed = daylight.finalized = true;
    GoTo("outdoor_Zezivarod_Vale", {15, 14});
    ClickOn({21, 12});
    stage.Frames(180);
    EXPECT_FALSE(Shown().scrollController->object.IsActive());
}

// Even if the party meets him on the way to his field.
TEST_F(Play, OdvarStandsStillWhileHeSpeaks) {
    // Close to 0.36f, the hour at which he walks back to his field in the last test.
    Tracker::ST->dayNightController->currentTimeOfDay = 0.35f;
    GoTo("outdoor_Zezivarod_Vale", {15, 14});
    ClickOn({21, 12});
    const Object& words = Shown().scrollController->object;
    for (int i = 0; i < 400 && !words.IsActive(); ++i) stage.Frames();
    ASSERT_TRUE(words.IsActive());
    stage.Frames(60);                               // he has come
    const Object& odvar = *Object::FindActive("farmer_1-1");
    const Vec2 place = odvar.Position();
    stage.Frames(180);
    EXPECT_EQ(Vec2(odvar.Position()), place);
}

// The party comes along the road, and somebody calls out to it, at whatever hour.
TEST_F(Play, OdvarCallsFromTheRoad) {
    Tracker::ST->dayNightController->currentTimeOfDay = 0.05f;
    GoTo("outdoor_Zezivarod_Vale", {15, 14});
    ScrollController& scroll = *Shown().scrollController;
    ClickOn({21, 12});
    for (int i = 0; i < 400 && !scroll.selectingOptions; ++i) {
        if (scroll.object.IsActive() && i % 8 == 0) InputEvents::Click({640, 300});
        stage.Frames(4);
    }
    ASSERT_TRUE(scroll.selectingOptions);
    Look("odvar_calls");
    EXPECT_LT(Distance(Vec2(Object::FindActive("farmer_1-1")->Position()), Vec2(Leader().object.Position())), 5);
    Press(*scroll.tempButtonHolder->Child("2"));
    for (int clicks = 0; clicks < 12 && scroll.object.IsActive(); ++clicks) {
        InputEvents::Click({640, 300});
        stage.Frames(40);
    }
    EXPECT_FALSE(scroll.object.IsActive());
    EXPECT_TRUE(Parser::GetQuestPhase(Quests::Held("Seeking The Light")->phases, "Find Daylight")->finalized);
    ASSERT_TRUE(IsOn(Shown().alertScroll));
    Look("odvar_news");
    Press(*Shown().alertController->continueButton);
    EXPECT_FALSE(Scene().disableAllClicking);
    EXPECT_TRUE(Shown().buttonLineUp[0]->IsActive());
    const Vec2 before = Leader().object.Position();
    ClickOn(before + Vec2{0, -1});
    stage.Frames(60);
    EXPECT_NE(Vec2(Leader().object.Position()), before) << "the world is the player's again";

    Tracker::ST->dayNightController->currentTimeOfDay = 0.36f;
    const Object& odvar = *Object::FindActive("farmer_1-1");
    const Vec2 road = odvar.Position();
    // The longest way within one wait tells walking from jumping: he must have left the spot, yet
    // with no step of 0.5 or more.
    float longest = 0;
    for (int i = 0; i < 600; ++i) {
        const Vec2 from = odvar.Position();
        stage.Frames();
        longest = std::max(longest, Distance(from, Vec2(odvar.Position())));
    }
    EXPECT_TRUE(longest < 0.5f && Vec2(odvar.Position()) != road) << "he walks back to his field";
}
