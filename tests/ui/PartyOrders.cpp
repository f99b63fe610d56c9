/*
 * Plays through the party's windows as a player would: formation, portraits, dismissal, camp
 * duties, the action menu, whispering and help. Each test finds its buttons by their names or
 * places in the interface tree, presses or drags them, and then reads both what is shown and what
 * is stored. Opening a pick list stops time, and several tests check that it runs again once the
 * choice is made, cancelled or closed.
 */
#include "combat/CombatController.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/SpellBase.h"
#include "core/VariableBase.h"
#include "magic/SpellDetails.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "story/AlertController.h"
#include "story/InputController.h"
#include "story/TriggerController.h"
#include "tests/Play.h"
#include "text/MessageQueuer.h"
#include "ui/CampRoles.h"
#include "ui/PickList.h"
#include "world/EntityController.h"
#include "world/EntityState.h"

// What the player decides about the party, by presses and drags.
namespace {

struct PartyOrders : Play {
    // Goes down from the root of the interface, one child name at a time. Each name but the last
    // must exist, since the next step goes through it; the last is returned as found, and Press
    // checks it before use.
    static Handle<Object> Part(std::initializer_list<const char*> way) {
        Handle<Object> at = Shown().object;
        for (const char* name : way) at = at->Child(name);
        return at;
    }
    // Hides the inherited Press, so that a button which is not on fails by name instead of being
    // pressed unseen. The assertion leaves only this function: the test itself goes on after a
    // failed press.
    void Press(const Handle<Object>& button) {
        ASSERT_TRUE(IsOn(button)) << (button ? button->name : "nothing") << " is not there to be pressed";
        Play::Press(*button);
    }
    // The pointer moves while the button is held, with frames in between, so that the interface
    // sees a start, a way and an end. Without them it could not tell a drag from a press.
    void Drag(const Object& from, const Object& to) {
        InputEvents::MovePointer(from.Position());
        InputEvents::Press(KeyCode::Mouse0);
        stage.Frames(2);
        InputEvents::MovePointer(to.Position());
        stage.Frames(2);
        InputEvents::Release(KeyCode::Mouse0);
        stage.Frames(3);
    }
    // Rows count from zero, but child 0 of the list is not one of them, hence the one added. The
    // menu has to be opened first, as its rows cannot be pressed while it is shut.
    void ChooseAction(int row) {
        Press(Shown().buttonLineUp[3]);
        Press(Shown().buttonLineUp[3]->Child(1)->Child(0)->Child(0)->Child(row + 1));
    }
};

TEST_F(PartyOrders, FormationIsArrangedCellByCell) {
    Press(Shown().ui_playerSlots[0]);
    Press(Part({"Panels", "Inventory", "Formation"}));
    ASSERT_TRUE(Shown().formationToggle);
    Look("formation");
    // A reference to the stored list, so each check below reads the order as it stands after the
    // last move.
    const List<std::string>& names = Progress().formationNames;
    // Cells are numbered from one and the list from zero: cell 6 is names[5].
    const auto cell = [](int number) { return Part({"Panels", "Formation", ("Form_Slot-" + std::to_string(number)).c_str()}); };
    ASSERT_EQ(names[5], "Reziri");
    ASSERT_EQ(names[4], "Veriviv") << "behind the others";
    // Both cells are taken, so the two heroes change places and nobody is pushed out.
    Drag(*cell(6), *cell(5));
    EXPECT_EQ(names[4], "Reziri");
    EXPECT_EQ(names[5], "Veriviv");
    Press(cell(5));
    Look("formation_chosen");
    // The first press chose the hero in cell 5, this one names the goal. Cell 12 is free, so
    // names[4] is left empty and names[11] is filled.
    Press(cell(12));
    EXPECT_EQ(names[4], "") << "two presses do what a drag does";
    EXPECT_EQ(names[11], "Reziri");
    // The hero carries the same index as the list; the two must change together.
    EXPECT_EQ(Saved()._heroBase[0]->formationIndex, 11);
    Press(Part({"Panels", "Formation", "Back"}));
    EXPECT_TRUE(UIController::IsShown(Shown().inventoryUIElements));
    EXPECT_FALSE(UIController::IsShown(Shown().formationUIElements));
}

TEST_F(PartyOrders, PortraitsAreDraggedIntoAnotherOrder) {
    // Kept before the drag, because the order of the members is just what the drag changes.
    const Handle<Object> second = Party().partyMembers[1];
    Drag(*Shown().ui_playerSlots[0], *Shown().ui_playerSlots[1]);
    EXPECT_EQ(Party().partyMembers[0], second);
    EXPECT_FALSE(Shown().inventoryToggle) << "a drag is no press";
    stage.Frames(60);
    Look("portraits");
}

TEST_F(PartyOrders, NobodyIsDismissedInTheNameOfAnother) {
    const Handle<Object> question = Part({"Windows", "Dismissal"});
    Saved()._heroBase[1]->canBeDismissed = true;
    Press(Shown().ui_playerSlots[1]);
    Press(Shown().ui_playerSlots[1]->Child(0));
    ASSERT_TRUE(IsOn(question));
    Press(Shown().ui_playerSlots[2]);
    EXPECT_FALSE(IsOn(question)) << "it asked about the hero who was shown before";
    Press(Shown().ui_playerSlots[1]);
    Press(Shown().ui_playerSlots[1]->Child(0));
    ASSERT_TRUE(IsOn(question));
    UI().ToggleQuests();
    EXPECT_FALSE(IsOn(question)) << "nor does it wait behind another window";
}

TEST_F(PartyOrders, OnePressClosesTheSheetAfterAnExchange) {
    Press(Shown().ui_playerSlots[1]);
    Drag(*Shown().ui_playerSlots[1], *Shown().ui_playerSlots[2]);
    ASSERT_TRUE(Shown().inventoryToggle);
    // The slot now holds another hero than when the sheet was opened. One press must still close
    // the sheet and not show somebody else first.
    Press(Shown().ui_playerSlots[1]);
    EXPECT_FALSE(Shown().inventoryToggle);
}

TEST_F(PartyOrders, CampDutiesChangeHands) {
    UI().ToggleCampingUI();
    stage.Frames(2);
    const Handle<Object> roles = Part({"Panels", "Camp roles"});
    Press(roles->Child("Watch"));
    Look("camp_roles");
    ASSERT_EQ(Shown().playerButtonHolder->ChildCount(), 3);
    Press(Shown().playerButtonHolder->Child(1));
    EXPECT_EQ(Shown().keepWatcher, Party().partyMembers[1]);
    Press(roles->Child("Aid"));
    // The hero who already keeps watch gets the second duty, which must free the first.
    Press(Shown().playerButtonHolder->Child(1));
    const VariableBase& progress = Progress();
    EXPECT_EQ(progress.firstAidIndex, 1);
    // 9999 is what the index holds once the duty has been taken from its holder. It is no place in
    // the party, so check for it before using it as one.
    EXPECT_EQ(progress.watchIndex, 9999) << "one duty for each";
    EXPECT_TRUE(Party().allCharacterControllers[1]->entityState->tending);
    EXPECT_FALSE(Party().allCharacterControllers[1]->entityState->watching);
    Look("camp_roles_given");
}

TEST_F(PartyOrders, SpellsAndThingsAreAtHand) {
    GoTo("outdoor_Zezivarod_Vale", {38, 15});
    const Handle<Object> stone = Object::FindActive("Obelisk");         // would begin its talk in standing time
    ASSERT_TRUE(stone);
    ChooseAction(0);
    ASSERT_TRUE(Shown().pickList->IsOpen());
    EXPECT_EQ(Time::scale, 0);
    Look("spells");
    Handle<Object> heal;
    for (const Handle<Object>& button : Shown().skillAbilitySpellButtonHolder->Children()) if (button->name.ends_with("/Heal")) heal = button;
    ASSERT_TRUE(heal);
    // Both fields hold the hero's health, so both are set to the same half.
    Party().allCharacterStats[0]->hitPoints = Party().allCharacterStats[0]->maxHP / 2;
    Party().allCharacterStats[0]->totalHitPoints = float(Party().allCharacterStats[0]->hitPoints);
    Press(heal);
    EXPECT_TRUE(Tracker::ST->spellDetails->castingSpell);
    // While a target is being chosen, a click on the stone must not begin its talk.
    ClickOn(stone->Position());
    EXPECT_FALSE(Scene().dialogueOpen);
    Press(Part({"Battle", "Cancel"}));
    EXPECT_EQ(Time::scale, 1);

    ChooseAction(1);
    ClickOn(stone->Position());
    EXPECT_FALSE(Scene().dialogueOpen);
    // The click on the stone has not ended the choice either: it can still be cancelled.
    EXPECT_TRUE(IsOn(Part({"Battle", "Cancel"})));
    Look("things");
    ASSERT_GT(Shown().skillAbilitySpellButtonHolder->ChildCount(), 0);
    Press(Shown().skillAbilitySpellButtonHolder->Child(0));
    Press(Shown().ui_playerSlots[0]);
    EXPECT_FALSE(Shown().pickList->IsOpen()) << "eaten";
    EXPECT_EQ(Time::scale, 1);
    EXPECT_TRUE(IsOn(Shown().buttonLineUp[3]));
}

TEST_F(PartyOrders, WordsAreWhispered) {
    VariableBase& progress = Progress();
    progress.magicWords[3] = "fundas";
    // Opens the menu, looks whether the row is there and shuts it again, so that the next press on
    // the button opens it anew.
    const auto offers = [&](int row) {
        Press(Shown().buttonLineUp[3]);
        const bool isThere = IsOn(Shown().buttonLineUp[3]->Child(1)->Child(0)->Child(0)->Child(row + 1));
        Shown().actionDropdown->Hide();
        stage.Frames(3);
        return isThere;
    };
    ChooseAction(2);
    EXPECT_TRUE(IsSaid("Digging takes a shovel"));
    // A word is already known at this point, but that is not enough: the row appears only with
    // whisperEnabled.
    EXPECT_FALSE(offers(3)) << "nobody has told the party of magic words";
    progress.whisperEnabled = true;
    Party().GiveRewards({"Special/shovel_1-1"});
    ChooseAction(3);
    ASSERT_TRUE(IsOn(Shown().inputScroll));
    InputEvents::Press(KeyCode::Escape);
    stage.Frames(2);
    InputEvents::Release(KeyCode::Escape);
    stage.Frames(2);
    EXPECT_FALSE(IsOn(Shown().inputScroll)) << "once is enough";
    EXPECT_FALSE(Shown().AreSettingsOpen());
    ChooseAction(3);
    Look("whisper");
    // Pressing a known word fills in the entry, as typing it would.
    Press(Part({"Windows", "Entry", "Words", "fundas"}));
    Press(Part({"Windows", "Entry", "OK"}));
    EXPECT_EQ(Shown().inputScroll->Get<InputController>()->inputEntry, "fundas");
    EXPECT_EQ(Time::scale, 1);
    // The answer comes only after a while, and in running time, so time must be back at 1 by now.
    stage.Frames(70);
    EXPECT_TRUE(IsSaid("Nothing answers"));
    Variables().ShowOverTopText("Find daylight.", {1, 1, 1, 1}, 4);
    Press(Shown().ui_playerSlots[0]);
    Look("silence");
    EXPECT_EQ(Variables().topPopUpHolder->ChildCount(), 0) << "it was told on the field, and stays behind the bags";
    EXPECT_FALSE(IsOn(Tracker::ST->overTopText->object)) << "it would run through their title";
    Press(Part({"Panels", "Inventory", "Close"}));
    // The same order that was refused above, now with a shovel in the bags.
    ChooseAction(2);
    Look("dug");
}

TEST_F(PartyOrders, HelpIsRead) {
    Press(Part({"Battle", "Hints"}));
    Look("help");
    Press(Part({"Windows", "Alert", "Cards", "Card 5"}));
    Look("help_battle");
    Press(Part({"Windows", "Alert", "Cards", "Close"}));
    EXPECT_EQ(Time::scale, 1);
    GoTo("underground_Zezivarod_Caverns_lvl1", {55, -35}, 10);
    Leader().combatSafety = 1e6f;
    stage.Frames(80);
    ClickOn({56, -36});
    stage.Frames(30);
    Look("info_page");
    Press(Part({"Windows", "Alert", "Pages", "Close"}));
    // The page was closed, so it has to be reached a second way, from the hints.
    Press(Part({"Battle", "Hints"}));
    Press(Part({"Windows", "Alert", "Info"}));
    EXPECT_TRUE(IsOn(Part({"Windows", "Alert", "Pages"}))) << "the page can be read again";
    Press(Part({"Windows", "Alert", "Pages", "Close"}));

    // The list that the game itself uses. Adding works through the const reference and changes
    // what the window shows.
    const List<std::string>& hints = Tracker::ST->messageQueuer->tooltipAlerts;
    for (const char* hint : {"While camping, Tap on Characters to speak to them.", "Somebody waits for you in the vale."}) hints.Add(hint);
    Press(Part({"Battle", "Hints"}));
    Look("hints");
    // Only the two hints added above are counted, so the list must have been empty until then. The
    // count shown starts at one.
    EXPECT_EQ(Shown().alertController->tooltipNumbers->text, "1 / 2");
    Press(Part({"Windows", "Alert", "View", "Cycle Buttons", "Forward"}));
    EXPECT_EQ(Shown().alertController->tooltipNumbers->text, "2 / 2");
}

} // namespace
