/*
 * Guards saved games and a running party against odd orders of presses, bad files, lost battles
 * and saves that fail. Games are told apart by their gold: Save gives a slot a number, GoldIn
 * reads it from the file, and the party's purse shows which game is running. Do turns a script
 * into presses, and ExpectAField proves that the world can be played again. The helpers that save
 * or press keys wait with FinishSaving, because the files are then read directly.
 */
#include "tests/input/Hands.h"
#include "tests/Play.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "combat/HeldThing.h"
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/SkillBase.h"
#include "core/SkillsHolder.h"
#include "core/TransferData.h"
#include "core/VariableBase.h"
#include "lifecycle/Database.h"
#include "lifecycle/SavedRecords.h"
#include "platform/Label.h"
#include "platform/Preferences.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "rules/ItemHolder.h"
#include "story/AlertController.h"
#include "ui/Bag.h"
#include "ui/BattleControls.h"
#include "ui/FreshScreen.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/StashController.h"
#include <gmock/gmock.h>
#include <sstream>

// Whatever a player presses, in whatever order: saved games and progress stay, unless the heading said that they would go.
namespace {

constexpr const char* caverns = "underground_Zezivarod_Caverns_lvl1";

struct NothingIsLost : Play {
    static AlertController& Alert() { return *Shown().alertController; }

    void Key(KeyCode key) {
        InputEvents::Press(key);
        stage.Frames(2);
        InputEvents::Release(key);
        stage.Frames(2);
        Saved().FinishSaving();
    }
    // The party's gold tells which game is which.
    void Save(int slot, int gold) {
        Party().goldCoins = gold;
        Saved().SaveSlot(slot);
        Saved().FinishSaving();
    }
    // Gives 0 for a file that is missing, unreadable or without variables, so 0 in the table below
    // means that no game is there.
    static int GoldIn(const Files::Path& file) {
        std::string fault;
        const Ref<TransferData> game = ReadGraph<TransferData>(Files::Read(file).bytes, library, fault);
        return game && game->myVariables ? game->myVariables->goldCoins : 0;
    }
    static int GoldIn(int slot) { return GoldIn(Saved().NewSavePath(slot)); }

    // "gear", "load", "slot 2", "F9" ...: what the player presses, as it stands on the screen.
    void Do(const std::string& script) {
        std::istringstream words(script);
        const Object& menu = *Shown().settingsUIElements[0]->Child("Menu");
        // A number is an index into the slot buttons, and a word not listed here, such as Delete
        // or Restore, is a child of the tab. "gear load Delete 1 Yes" is thus five presses: menu,
        // list, deleting mode, slot 1, confirmation.
        for (std::string word; words >> word;) {
            if (word == "gear") Press(*Shown().upperLeftButtons[0]);
            else if (word == "save") Press(*menu.Child("Save"));
            else if (word == "load") Press(*menu.Child("Load"));
            else if (word == "F5") Key(KeyCode::F5);
            else if (word == "F9") Key(KeyCode::F9);
            else if (word == "I") Key(KeyCode::I);
            else if (std::isdigit(word[0])) Press(*Shown().saveLoadButtons[std::stoi(word)]);
            else if (word == "Yes" || word == "No") Press(*Shown().saveLoadTab->Child("Question")->Child(word));
            else Press(*Shown().saveLoadTab->Child(word));
        }
        stage.Frames(30);
        Saved().FinishSaving();
    }
    void MeetRat() {
        for (const Handle<EntityController>& it : Scene().allEntities) {
            if (!it->object.name.starts_with("cave_rat")) continue;
            // Leader and rat both get -1 and share one spot, so that the fight begins without a
            // walk. The wait below is for the first round, not just for the cycler.
            Leader().combatSafety = it->entityState->combatSafety = -1;
            it->object.SetPosition(Leader().object.Position());
        }
        for (int i = 0; i < 600 && !(Scene().combatCycler && Scene().combatCycler->roundBegun); ++i) stage.Frames();
        ASSERT_TRUE(Scene().combatCycler);
    }
    static std::string Heading() { return IsOn(Shown().saveLoadTab) ? Shown().saveLoadText->text : "closed"; }

    // As on the first day: time runs, the gear opens the menu, and a click leads the party on.
    void ExpectAField() {
        // Flags come first and the windows themselves after them, so that one left on the screen
        // while its flag says closed is found too. Then the gear and a click are tried out.
        EXPECT_FALSE(Shown().aMenuIsOpen() || Shown().screenIsCoveredByMenu || Shown().aFloatingMenuIsOpen || Shown().stashIsOpen);
        EXPECT_FALSE(Tracker::ST->deathScreen->IsActive());
        EXPECT_FALSE(Alert().alertOpen);
        for (const Handle<Object>& panel : Shown().object.Child("Panels")->Children()) EXPECT_FALSE(panel->IsActive()) << panel->name;
        for (const Handle<Object>& part : Shown().stashInventoryElements) EXPECT_FALSE(part->IsActive()) << part->name;
        for (const char* window : {"Lock", "Gate", "saved_games", "Choice", "Loading"})
            EXPECT_FALSE(Shown().object.Child(window)->IsActive()) << window;
        for (const Handle<Object>& part : Shown().object.Child("Battle")->Children())
            if (part->IsActive()) EXPECT_THAT(part->name, testing::AnyOf("Bars", "Turn order", "All skills", "Hints", "News"));
        EXPECT_EQ(Time::scale, 1);
        EXPECT_TRUE(Shown().buttonLineUp[0]->IsActiveInScene());
        Press(*Shown().upperLeftButtons[0]);
        EXPECT_TRUE(Shown().AreSettingsOpen());
        Press(*Shown().upperLeftButtons[0]);
        EXPECT_FALSE(Shown().AreSettingsOpen());
        // The start is rounded, so that the arrival can be compared exactly, and the goal lies two
        // away: from y = -14 down to -16, but from y = -40 up to -38.
        const Vec2 here = HalfEven(Vec2(Leader().object.Position())), goal = here + Vec2{0, here.y > -34 ? -2.f : 2.f};
        stage.Frames(10);
        ClickOn(goal);
        stage.Frames(90);
        EXPECT_EQ(Vec2(Leader().object.Position()), goal);
    }
};

TEST_F(NothingIsLost, InAnyOrderOfPresses) {
    // The slots hold 1, 2, and 10 in the quick save; before, 1 held 5. The party has 50.
    struct Case { const char* script; int gold; const char* heading; int inSlots[3]; };
    // A row gives the script, then the party's gold, the heading and slots 1, 2 and 10 as they
    // must be afterwards. Party gold of 50 means that no other game was loaded, 50 in a slot that
    // the party was saved there, and 0 that the slot was deleted.
    for (const Case& c : {
        // Delete and Restore are modes of the list, and leaving the menu ends them: F9 loads the
        // 10 here, and in the next two rows slot 1 is loaded and slot 2 overwritten, not deleted.
        Case{"gear load Delete gear F9",              10, "closed",      {1, 2, 10}},
        Case{"gear load Delete gear gear load 1",      1, "closed",      {1, 2, 10}},
        Case{"gear load Delete gear gear save 2",     50, "closed",      {1, 50, 10}},
        Case{"gear load Restore gear F9",             10, "closed",      {1, 2, 10}},
        Case{"gear load Restore gear gear load 1",     1, "closed",      {1, 2, 10}},
        Case{"gear load Delete",                      50, "Delete Game", {1, 2, 10}},
        Case{"gear load Delete Delete",               50, "Load Game",   {1, 2, 10}},
        Case{"gear load Delete 1 Yes",                50, "Load Game",   {0, 2, 10}},
        Case{"gear load Delete 1 No",                 50, "Load Game",   {1, 2, 10}},
        Case{"gear load Delete 1 F9",                 10, "closed",      {1, 2, 10}},
        Case{"gear save Delete 1 Yes",                50, "Save Game",   {0, 2, 10}},
        Case{"gear save Restore Restore 2",           50, "closed",      {1, 50, 10}},
        Case{"gear load Restore Delete",              50, "Delete Game", {1, 2, 10}},
        Case{"gear load Restore Delete 1 Yes",        50, "Load Game",   {0, 2, 10}},
        Case{"gear load Restore 1",                    5, "closed",      {5, 2, 10}},
        Case{"gear load Restore 1 gear load Restore 1", 1, "closed",     {1, 2, 10}},
        Case{"gear save F5 2",                        50, "closed",      {1, 50, 10}},
        Case{"gear save I",                           50, "closed",      {1, 2, 10}},
        Case{"F5 F9",                                 50, "closed",      {1, 2, 50}},
    }) {
        SCOPED_TRACE(c.script);
        // Saving 1 over 5 makes the 5 the copy of slot 1. Restoring swaps the two: the first
        // Restore 1 leaves 5 in party and slot, a second one 1 in both.
        for (const auto& [slot, gold] : {std::pair(1, 5), {1, 1}, {2, 2}, {10, 10}}) Save(slot, gold);
        Party().goldCoins = 50;
        Do(c.script);
        EXPECT_EQ(Party().goldCoins, c.gold);
        EXPECT_EQ(Heading(), c.heading);
        EXPECT_EQ(GoldIn(1), c.inSlots[0]);
        EXPECT_EQ(GoldIn(2), c.inSlots[1]);
        EXPECT_EQ(GoldIn(10), c.inSlots[2]);
        // Some rows end with the list open, and the next script needs a closed menu for its gear.
        CloseEverything();
        stage.Frames(5);
    }
}

TEST_F(NothingIsLost, WhatCannotBePlayedIsRefusedBeforeAnythingChanges) {
    Save(2, 7);
    const std::string whole = Files::Read(Saved().NewSavePath(2)).bytes;
    // Reads the good bytes anew for each case, so that it has only its own damage.
    const auto changed = [&](auto change) {
        std::string fault;
        const Ref<TransferData> game = ReadGraph<TransferData>(whole, library, fault);
        change(*game);
        return WriteGraph(*game, library);
    };
    struct Case { const char* what; std::string bytes; const char* words; };
    for (const Case& c : {
        Case{"cut short", whole.substr(0, whole.size() / 2), "damaged"},
        Case{"something else", "not a game at all", "damaged"},
        Case{"no party", changed([](TransferData& it) { it.heroBase.Clear(); }), "damaged"},
        Case{"a missing hero", changed([](TransferData& it) { it.heroBase[1] = nullptr; }), "damaged"},
        Case{"an unknown hero", changed([](TransferData& it) { it.heroBase[1]->originalName = "nobody"; }), "damaged"},
        Case{"an empty place among the spells", changed([](TransferData& it) { it.heroBase[0]->mySpells.Add(nullptr); }), "damaged"},
        Case{"no bag", changed([](TransferData& it) { it.inventoryItems = nullptr; }), "damaged"},
        Case{"no variables", changed([](TransferData& it) { it.myVariables = nullptr; }), "damaged"},
        Case{"a place that nobody has", changed([](TransferData& it) { it.sceneName = "nowhere"; }), "place"},
        Case{"a later version", changed([](TransferData& it) { it.myVariables->versionNumber = "1.10"; }), "later version"},
        Case{"no file", "", "no saved game"},
    }) {
        SCOPED_TRACE(c.what);
        const Files::Path file = Saved().NewSavePath(10), copy = Saved().BackupPath(10);
        if (c.bytes.empty()) Files::Delete(file);
        else Files::Write(file, c.bytes);
        // A good copy lies beside the bad file, yet F9 must refuse with a message and not take the
        // copy quietly: the gold stays 5 and does not become 7.
        Files::Write(copy, whole);
        Party().goldCoins = 5;
        // Still valid after the refusal only if the old party was not taken apart before the file
        // was checked.
        const Handle<Object> hero = Party().partyMembers[1];
        Key(KeyCode::F9);
        EXPECT_TRUE(Alert().alertOpen);
        EXPECT_NE(Alert().displayText->text.find(c.words), std::string::npos) << Alert().displayText->text;
        EXPECT_TRUE(hero);
        EXPECT_EQ(Party().goldCoins, 5);
        Press(Alert().smallCloseButton->object);
        ExpectAField();

        // Only what can be played is worth keeping as the copy.
        const bool isWorthKeeping = IsWorthKeeping(file);
        // The file had to be judged before F5 writes over it. If it was not worth keeping, the
        // copy must still hold its 7; otherwise nothing is asked of the copy.
        Key(KeyCode::F5);
        EXPECT_EQ(GoldIn(file), 5);
        if (!isWorthKeeping) EXPECT_EQ(GoldIn(copy), 7);
    }

    // A damaged copy does not take the place of the good game.
    Files::Write(Saved().BackupPath(2), "not a game at all");
    // Restoring would swap slot 2 with the copy just spoilt, so it must be refused and the 7 stay
    // in the slot.
    Do("gear load Restore 2");
    EXPECT_TRUE(Alert().alertOpen);
    EXPECT_EQ(GoldIn(2), 7);

    // Without anything but a party, heroes are as their makers made them.
    Files::Write(Saved().NewSavePath(10), changed([](TransferData& it) {
        // Unlike the parts missing in the table above, these four may be absent and the game still
        // loads.
        it.myVariables->formationNames = nullptr;
        it.heroBase[0]->mySkills = nullptr;
        it.inventoryItemsSB = nullptr;
        it.lookupScene[0]->summoningStones = nullptr;
    }));
    Key(KeyCode::F9);
    stage.Frames(30);
    EXPECT_EQ(Party().goldCoins, 7);
    ExpectAField();
}

TEST_F(NothingIsLost, SenselessNumbersBecomeUsualOnes) {
    Save(10, 7);
    const Files::Path file = Saved().NewSavePath(10);
    std::string fault;
    const Ref<TransferData> game = ReadGraph<TransferData>(Files::Read(file).bytes, library, fault);
    // A file can hold these, but the game cannot use them: 2000000000 items must come down to 240,
    // formation index 900 to below 12, and endless progress and a location that is no number to 0.
    game->myVariables->inventoryItemCount = 2000000000;
    game->heroBase[0]->formationIndex = 900;
    game->heroBase[0]->mySkills[0]->skill_Progress = INFINITY;
    game->myVariables->_playerLocationX = game->playerLocationX = NAN;
    Files::Write(file, WriteGraph(*game, library));
    Key(KeyCode::F9);
    stage.Frames(30);
    EXPECT_EQ(Party().goldCoins, 7);
    EXPECT_EQ(Party().inventoryItems.Count(), 240);
    EXPECT_LT(Party().allCharacterStats[0]->heroBase->formationIndex, 12);
    EXPECT_EQ(Party().allCharacterStats[0]->skillsHolder->mySkills[0]->skill_Progress, 0);
    EXPECT_EQ(Leader().object.Position().x, 0);
}

TEST_F(NothingIsLost, QuickLoadingEndsWhateverIsOpen) {
    // Each case leaves something open or under way; the loop then demands the same end from F9,
    // with the 33 coins of the save in place of the 0 set after it.
    struct Case { const char* what; std::function<void()> open; };
    for (const Case& c : {
        Case{"the inventory", [&] { Do("I"); }},
        Case{"the settings", [&] { Do("gear"); }},
        Case{"the preferences", [&] { Do("gear"); Press(*Shown().settingsUIElements[0]->Child("Menu")->Child("Preferences")); }},
        Case{"the saved games", [&] { Do("gear load Delete"); }},
        Case{"the credits", [&] { UI().ToggleCredits(); }},
        Case{"a chest", [&] {
            const Handle<Object> chest = Object::FindActive("Chest by the fire");
            // One click may not bring the party all the way, so up to three are made until the
            // stash opens.
            for (int i = 0; i < 3 && !Shown().stashIsOpen; ++i) { ClickOn(chest->Position()); stage.Frames(600); }
            ASSERT_TRUE(Shown().stashIsOpen);
        }},
        Case{"a message", [&] { Saved().TellOfGame("LoadFailed", "This game could not be loaded", "for a reason"); }},
        Case{"the walk", [&] { ClickOn({15, -30}); }},
        Case{"the frame of a pad", [&] { PadPlayer(stage).Tap(PadButton::Right); }},
        Case{"news", [&] { Variables().ShowOverTopText("9 of 9 lamps burn", {1, 1, 1, 1}, 3); }},
        Case{"the way to the fire", [&] { Progress().campEnabled = true; Shown().ToggleButtonLineup(); Variables().AttemptCamp(); stage.Frames(20); }},
        Case{"the death of all", [&] { Variables().ActivateDeathMode(); stage.Frames(240); }},
        Case{"the way into a battle", [&] {
            // MeetRat waits for the first round; this stops as soon as the leader is entering, so
            // that F9 falls between field and battle, with the caverns still the scene.
            for (const Handle<EntityController>& it : Scene().allEntities) {
                if (!it->object.name.starts_with("cave_rat")) continue;
                Leader().combatSafety = it->entityState->combatSafety = -1;
                it->object.SetPosition(Leader().object.Position());
            }
            for (int i = 0; i < 60 && !Leader().enteringBattle; ++i) stage.Frames();
            ASSERT_TRUE(Leader().enteringBattle && World::SceneName() == caverns);
        }},
        Case{"a battle", [&] {
            MeetRat();
            stage.Frames(60);
        }},
    }) {
        SCOPED_TRACE(c.what);
        Save(10, 33);
        Party().goldCoins = 0;
        c.open();
        Key(KeyCode::F9);
        stage.Frames(90);
        EXPECT_EQ(World::SceneName(), caverns);
        EXPECT_EQ(Party().goldCoins, 33);
        EXPECT_FALSE(Tracker::ST->overTopText->object.IsActive());
        EXPECT_FALSE(Leader().myEntityController->entityState->hidden) << "the party walks as it was saved";
        for (int i : {1, 2}) EXPECT_GT(Distance(Vec2(Party().partyMembers[i]->Position()), Vec2(Leader().object.Position())), 0.5f) << "friends step aside";
        ExpectAField();
    }
}

struct ALostBattle : NothingIsLost {
    void Lose() {
        MeetRat();
        for (const Handle<EntityStats>& hero : Party().allCharacterStats) hero->hitPoints = hero->totalHitPoints = 1;
        // Once in 60 frames a party member whose turn it is skips it, so the monsters win against
        // heroes with 1 hit point. The cycler is fetched anew in each frame, and 20000 frames are
        // the limit.
        for (int i = 0; i < 20000 && !UIController::IsShown(Shown().combatResolutionUIElements); ++i) {
            stage.Frames();
            const CombatCycler& fight = *Scene().combatCycler;
            if (i % 60 == 0 && Party().partyMembers.Contains(fight.currentEntity)) Shown().InBattle().SkipTurnProxy();
        }
        ASSERT_TRUE(UIController::IsShown(Shown().combatResolutionUIElements));
        // A result screen alone could mean a victory; this makes sure that the party fell.
        ASSERT_TRUE(Variables().allDied);
        stage.Frames(60);
        Press(Shown().Bags().combatContinue->object);
        stage.Frames(180);
    }
};

TEST_F(ALostBattle, LeadsBackToTheBeginningOfANewGame) {
    Saved().FinishSaving();
    const Vec2 start = Leader().object.Position();
    Files::Write(Saved().NewSavePath(0), Files::Read(Saved().NewSavePath(Database::beginning)).bytes);        // an older game of somebody's
    // Not in a saved game, so 0 coins afterwards show that the beginning was loaded.
    Party().goldCoins = 9;
    Lose();
    EXPECT_EQ(World::SceneName(), caverns);
    EXPECT_EQ(Vec2(Leader().object.Position()), start);
    EXPECT_EQ(Party().goldCoins, 0);
    // Lose cut them down to 1 hit point, so full life shows a fresh party. blank_item is left out,
    // as it may have no picture.
    for (const Handle<EntityStats>& hero : Party().allCharacterStats) {
        EXPECT_EQ(hero->hitPoints, hero->maxHP) << hero->object.name;
        for (const Handle<Object>& thing : hero->equipmentHolder->Children())
            if (thing->Get<HeldThing>() && thing->name != "blank_item") EXPECT_TRUE(thing->Get<SpriteRenderer>()->sprite) << thing->name;
    }
    Do("I");
    Look("after_a_loss");
    Do("I");
    ExpectAField();
}

TEST_F(ALostBattle, LeadsToTheLastSaveOrTheOneBefore) {
    Save(4, 20);
    // The 20 becomes the copy. The junk then goes straight to the file, past the saving code, so
    // the copy keeps its 20 for the party to go on with.
    Save(4, 21);
    Files::Write(Saved().NewSavePath(4), "not a game at all");
    Lose();
    EXPECT_EQ(Party().goldCoins, 20);
    EXPECT_TRUE(Alert().alertOpen) << "the player is told";
}

// On the way, without a battle: the screen offers what was saved last, also where the list of saved games is empty.
TEST_F(NothingIsLost, TheDeadGoOnFromTheirLastSave) {
    const Files::Path beginning = Saved().GetLoadPath(Database::beginning);
    struct Case { const char* left; int gold; };
    // The rounds follow on each other: the first deletes the beginning, and the second expects it
    // to exist, so going on from the first death must have written it anew.
    for (const Case& c : {Case{"no file", 0}, {"the beginning", 0}, {"a saved game", 12}}) {
        SCOPED_TRACE(c.left);
        const int gold = c.gold;
        Saved().FinishSaving();
        if (c.left == std::string_view("no file")) Files::Delete(beginning);
        else EXPECT_TRUE(Files::Exists(beginning));
        if (gold > 0) Save(3, gold);
        Party().goldCoins = 99;
        Variables().ActivateDeathMode();
        stage.Frames(240);
        Look("death");
        Press(*Tracker::ST->deathScreen->Child("Panel")->Child("Continue"));
        stage.Frames(60);
        EXPECT_EQ(Party().goldCoins, gold);
        ExpectAField();
    }
}

TEST_F(NothingIsLost, TheDeadBeginAnewWhenNothingIsSaved) {
    Saved().FinishSaving();
    // With neither a beginning nor a slot to load, Continue must start a new game, with no gold.
    Files::Delete(Saved().NewSavePath(Database::beginning));
    Party().goldCoins = 99;
    Variables().ActivateDeathMode();
    stage.Frames(240);
    Press(*Tracker::ST->deathScreen->Child("Panel")->Child("Continue"));
    stage.Frames(60);
    EXPECT_EQ(Party().goldCoins, 0);
    ExpectAField();
}

TEST_F(NothingIsLost, ASaveThatFailsChangesNothing) {
    Save(3, 30);
    Files::Delete(Saved().NewSavePath(6));
    Files::MakeFolder(Saved().NewSavePath(6));              // nothing can be written over it
    // After the failure slot 3 must remain the last save in the preferences and in the running
    // game, and slot 6 must leave no entry.
    Save(6, 60);
    EXPECT_TRUE(Alert().alertOpen);
    EXPECT_EQ(Preferences::GetInt("LastSaveIndex"), 3);
    EXPECT_FALSE(Preferences::Has("Save6"));
    EXPECT_EQ(Progress().lastSaveIndex, 3);

    // A folder with something in it is not removed by a plain delete, so slot 6 stays and so must
    // its button.
    Files::Write(Files::Path(Saved().NewSavePath(6)) / "x", "");           // nor can it be deleted
    Press(Alert().smallCloseButton->object);
    Do("gear load Delete 6 Yes");
    EXPECT_TRUE(Alert().alertOpen);
    EXPECT_TRUE(IsOn(Shown().saveLoadButtons[6])) << "what is still there is shown";
    Look("not_deleted");
}

TEST_F(NothingIsLost, LargePagesOfTheInventoryStayLarge) {
    // Large pages have 40 slots, small ones 15. The second toggle makes them small again after the
    // save, so the 40 at the end must come from the file.
    Shown().Bags().ToggleSlotSizes();
    Save(3, 1);
    Shown().Bags().ToggleSlotSizes();
    EXPECT_EQ(Shown().Bags().inventorySlots, 15);
    Do("gear load 3");
    EXPECT_EQ(Shown().Bags().inventorySlots, 40);
}

// The place that is left has the party where the next game has it, and its lamp is still dark.
TEST_F(NothingIsLost, LoadingLightsNoLampOfTheGameBefore) {
    GoTo(caverns, {52, -14});
    if (!Tracker::ST->toggleLight->torchStatus) Press(*Shown().buttonLineUp[FieldRow::Torch]);
    // Game 2 is from before the first keystone and game 8 from after it, so loading 2 and then 8
    // goes back over progress and forward again.
    Save(2, 2);
    ClickOn({49, -12});
    stage.Frames(600);
    EXPECT_TRUE(Progress().keyStones[0]);
    Save(8, 8);
    for (const char* slot : {"gear load 2", "gear load 8"}) Do(slot);
    ExpectAField();
}

} // namespace
