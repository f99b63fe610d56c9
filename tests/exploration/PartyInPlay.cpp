#include "core/HeroBase.h"
#include "core/Services.h"
#include "input/DismissController.h"
#include "lifecycle/Database.h"
#include "platform/Label.h"
#include "platform/Time.h"
#include "tests/Play.h"

// The windows of the party, as players find them in the game.
namespace {

using PartyInPlay = Play;

TEST_F(PartyInPlay, AHeroIsSentAway) {
    Saved()._heroBase[2]->canBeDismissed = true;
    Press(*Shown().ui_playerSlots[2]);
    const Handle<Object> dialog = Shown().dismissController->object;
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

TEST_F(PartyInPlay, TheChoiceOfHeroesCanBeClosed) {
    Party().PopulateCharacterChocies("Zezu");
    stage.Frames(2);
    const Handle<Object> panel = Shown().charSelectMenu;
    EXPECT_EQ(panel->ChildCount(), 4 + 3);
    Look("heroes");
    Party().PopulateMonsterChoicesVevura();
    Look("tracks");
    Party().PopulateMonsterChoices();
    Look("monsters");
    Press(*panel->Child("_Words")->Child("Close"));
    EXPECT_FALSE(panel->IsActive());
    EXPECT_EQ(Time::scale, 1);
}

} // namespace
