#include "core/HeroBase.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "input/DismissController.h"
#include "lifecycle/Database.h"
#include "platform/Content.h"
#include "platform/Display.h"
#include "platform/InputEvents.h"
#include "platform/Label.h"
#include "platform/Scenes.h"
#include "platform/Time.h"
#include "tests/Stage.h"
#include "ui/UIController.h"

// The windows of the party, as players find them in the game.
namespace {

struct PartyInPlay : testing::Test {
    Stage stage;
    PartyInPlay() {
        Content::Open(SOURCE_FOLDER "/content");
        Scenes::Load("menu_start");
        stage.Frames(90);
    }
    ~PartyInPlay() override { Display::Close(); }

    static PartyController& Party() { return *Tracker::ST->partyController; }
    static UIController& Shown() { return *Tracker::ST->uiController; }
    void Press(const Object& button) {
        InputEvents::Click(button.Position());
        stage.Frames(3);
    }
    void TakePicture(const std::string& name) {     // to look at: PICTURES names a folder
        const char* folder = std::getenv("PICTURES");
        if (!folder) return;
        if (!Display::IsOpen()) Display::OpenUnseen(1280, 720);
        stage.Frames(2);
        Display::CaptureTo(std::string(folder) + "/" + name + ".png");
        stage.Frames();
    }
};

TEST_F(PartyInPlay, AHeroIsSentAway) {
    Tracker::ST->database->_heroBase[2]->canBeDismissed = true;
    Shown().currentTalker = Party().partyMembers[2];
    Shown().inventoryToggle = true;
    Shown().ToggleAllTabs();
    Party().ShowDismissButtons(true);
    const Handle<Object> dialog = Shown().dismissController->object;
    stage.Frames(2);
    for (const char* answer : {"No", "Yes"}) {
        Press(*Shown().ui_playerSlots[2]->Child(0));
        ASSERT_TRUE(dialog->IsActiveInScene());
        TakePicture("dismissal");
        EXPECT_EQ(Party().partyMembers.Count(), 3);
        Press(*dialog->Child(answer));
        EXPECT_FALSE(dialog->IsActiveInScene());
    }
    EXPECT_EQ(Party().partyMembers.Count(), 2);
    EXPECT_FALSE(Shown().ui_playerSlots[2]->IsActive());
}

TEST_F(PartyInPlay, TheChoiceOfHeroesCanBeClosed) {
    Party().PopulateCharacterChocies("Zezu");
    stage.Frames(2);
    const Handle<Object> panel = Shown().charSelectMenu;
    EXPECT_EQ(panel->ChildCount(), 4 + 3);
    TakePicture("heroes");
    Party().PopulateMonsterChoicesVevura();
    TakePicture("tracks");
    Party().PopulateMonsterChoices();
    TakePicture("monsters");
    Press(*panel->Child("_Words")->Child("Close"));
    EXPECT_FALSE(panel->IsActive());
    EXPECT_EQ(Time::scale, 1);
}

} // namespace
