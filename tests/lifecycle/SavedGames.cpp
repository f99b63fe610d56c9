/*
 * Plays through saving, loading, restoring and deleting on the running game and checks both the
 * live state and the files. Act is the short way: it sets the mode, picks a slot and lets frames
 * pass, while other tests press the buttons of the window or call SaveSlot directly. Tests set the
 * gold to a different amount before each save, so that the amount found later names the save it
 * came from. Slots from 12 on are used for the second story, and slot 10 for the quick save.
 */
#include "tests/Play.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/TransferData.h"
#include "core/VariableBase.h"
#include "exploration/LoadNewArea.h"
#include "lifecycle/Database.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/Preferences.h"
#include "presentation/DayNightController.h"
#include "rules/EntityStats.h"
#include "rules/ItemBase.h"
#include "world/EntityController.h"
#include <map>

namespace {

// The real game, saved and loaded as players do.
struct SavedGames : Play {
    // Movement is stopped after the leader is placed, or an earlier walk could carry him away from
    // the spot that is compared later.
    void PutLeader(Vec2 place) {
        Leader().object.SetPosition({place, -1});
        Leader().StopPlayerMovement(false, false);
        stage.Frames(2);
    }
    // The mode has to be set first, because SetSaveIndex acts on it at once. FinishSaving comes
    // last, so that the file is complete when the caller looks at it.
    void Act(const char* mode, int slot) {
        Saved()._savingOrLoading = mode;
        Saved().SetSaveIndex(slot);
        stage.Frames(60);
        Saved().FinishSaving();
    }
};

TEST_F(SavedGames, BringEverythingBack) {
    PutLeader({17, -32});
    EntityStats& zezu = *Party().allCharacterStats[1];
    zezu.hitPoints = zezu.totalHitPoints = 5;
    Party().goldCoins = 77;
    Clock().currentTimeOfDay = 0.75f;
    // Counted before saving, as the later checks compare the loaded party and scene with these
    // numbers.
    const int things = Party().inventoryItems.Count(), creatures = Scene().allEntities.Count();
    Act("Save", 3);
    EXPECT_TRUE(Files::Exists(Saved().GetLoadPath(3)));
    EXPECT_EQ(Preferences::GetInt("LastSaveIndex"), 3);

    // Gold, health and place are all changed, so that none of them can be right after the load
    // merely by having been left alone.
    Party().goldCoins = 0;
    zezu.hitPoints = 0;
    GoTo("outdoor_Zezivarod_Vale", {8, 17}, 60);
    Act("Load", 3);
    EXPECT_EQ(World::SceneName(), "underground_Zezivarod_Caverns_lvl1");
    EXPECT_EQ(Vec2(Leader().object.Position()), (Vec2{17, -32}));
    EXPECT_EQ(Party().goldCoins, 77);
    ASSERT_EQ(Party().partyMembers.Count(), 3);
    EXPECT_EQ(Party().allCharacterStats[1]->hitPoints, 5);
    EXPECT_EQ(Party().inventoryItems.Count(), things);
    EXPECT_EQ(Party().inventoryItems[0]->prefabName, "shepherds_crook_1-1");
    // The clock may move on a little during the frames that pass, hence the tolerance.
    EXPECT_NEAR(Clock().currentTimeOfDay, 0.75f, 0.01f);
    EXPECT_EQ(SceneController::sceneController->allEntities.Count(), creatures);
}

// Goes through the type's own list of fields, so a number added to EntityStats is compared without
// a change here. Fields that give no number are left out.
std::map<std::string, float> NumbersOf(const EntityStats& hero) {
    std::map<std::string, float> all;
    for (const Field& field : hero.Info().fields) if (const std::optional<float> number = GetNumber(hero, field.name)) all[std::string(field.name)] = *number;
    return all;
}

// Their traits work from the first moment.
TEST_F(SavedGames, BringHeroesBackAsTheyBegan) {
    // The numbers are copied out before saving, since the load may replace the heroes. They are
    // compared exactly, so a trait applied a second time on loading would show.
    std::vector<std::map<std::string, float>> before;
    for (const Handle<EntityStats>& hero : Party().allCharacterStats) before.push_back(NumbersOf(*hero));
    Act("Save", 3);
    Act("Load", 3);
    for (std::size_t i = 0; i < before.size(); ++i) EXPECT_EQ(NumbersOf(*Party().allCharacterStats[int(i)]), before[i]);
}

TEST_F(SavedGames, KeepTheOneBefore) {
    Party().goldCoins = 1;
    Act("Save", 2);
    // The first save to a slot has nothing to set aside; the second one turns the game with 1 coin
    // into the backup.
    EXPECT_FALSE(Files::Exists(Saved().BackupPath(2)));
    Party().goldCoins = 2;
    Act("Save", 2);
    Saved().PrepToRestor();
    // While restoring, a slot is offered if it has a backup: slot 2 was saved twice, slot 3 not at
    // all.
    EXPECT_TRUE(Tracker::ST->uiController->saveLoadButtons[2]->IsActiveInScene());
    EXPECT_FALSE(Tracker::ST->uiController->saveLoadButtons[3]->IsActiveInScene());
    // In this mode choosing the slot brings back its backup, so 1 coin is expected and not the 2
    // of the later save.
    Saved().SetSaveIndex(2);
    stage.Frames(60);
    EXPECT_EQ(Party().goldCoins, 1);
}

TEST_F(SavedGames, AreFoundWhereThereIsOne) {
    Act("Save", 7);
    Party().goldCoins = 12;
    // Slot 3 is empty. A slot chosen by the player is not replaced by another, so the 12 coins of
    // the running game stay.
    Act("Load", 3);
    EXPECT_EQ(Party().goldCoins, 12) << "the player chose that one and no other";
    // LoadData, in contrast, looks further when its slot is empty. It finds slot 7, which was
    // saved before the party had any gold, and makes that the slot in use.
    Saved()._savedIndex = 3;
    Saved().LoadData();
    stage.Frames(60);
    EXPECT_EQ(Party().goldCoins, 0);
    EXPECT_EQ(Saved()._savedIndex, 7);
    Act("Save", 10);
    EXPECT_EQ(Saved()._savedIndex, 7) << "a quick save leaves the slot in use";
}

TEST_F(SavedGames, GoOnFromTheOneWrittenLast) {
    Party().goldCoins = 1;
    Act("Save", 1);
    // The clock of the machine goes back.
    std::filesystem::last_write_time(Saved().NewSavePath(1), std::filesystem::file_time_type::clock::now() + std::chrono::hours(24));
    Party().goldCoins = 2;
    Act("Save", 2);
    // Both the preferences in memory and their file have to go, or the noted slot could still give
    // the answer.
    Preferences::Forget();                          // and nothing was noted before the game was killed
    Files::Delete(Files::DataFolder() / "preferences.json");
    Saved().LoadLatest();
    stage.Frames(60);
    EXPECT_EQ(Party().goldCoins, 2);
}

// Nobody loses an old game to a new one, and the same game goes on where it was.
TEST_F(SavedGames, LeaveTheGamesBeforeThemAlone) {
    const auto begin = [&] { Saved().NewGame(); stage.Frames(60); };
    // Reads the gold from the file without loading the game, so the running one is not disturbed.
    // An unreadable or empty slot gives -1.
    const auto gold = [&](int slot) { std::string fault; const Ref<TransferData> game = Saved().ReadSlot(slot, fault); return game ? game->myVariables->goldCoins : -1; };
    const Object& question = *Shown().saveLoadTab->Child("Question");
    // An empty answer means that no question may appear; otherwise it is the name of the button to
    // press.
    const auto save = [&](int slot, int coins, const char* answer) {
        Party().goldCoins = coins;
        Saved().EnablePopUp("Save");
        Press(*Shown().saveLoadButtons[slot]);
        EXPECT_EQ(question.IsActiveInScene(), *answer != 0) << slot;
        Look("save_over");
        if (*answer) Press(*question.Child(answer));
        // EnablePopUp closes the window if it is open, so it is called again only when the window
        // is still there. Calling it regardless would open it anew.
        if (Shown().saveLoadTab->IsActive()) Saved().EnablePopUp("Save");
        stage.Frames(10);
        Saved().FinishSaving();
    };
    EXPECT_EQ(Saved()._savedIndex, 0);
    save(0, 5, "");
    save(0, 6, "");
    begin();
    EXPECT_EQ(Saved()._savedIndex, 1) << "the first free one";
    // Slot 0 belongs to the first game, so the new one is asked. "No" must leave the 6 coins
    // there, and "Yes" then writes the 8.
    save(0, 7, "No");
    EXPECT_EQ(gold(0), 6);
    save(0, 8, "Yes");
    EXPECT_EQ(gold(0), 8);
    // After the "Yes" slot 0 belongs to this game, and no question comes. The quick save and load
    // that follow must not change that.
    save(0, 9, "");
    Act("Save", 10);
    Act("Load", 10);
    EXPECT_EQ(Saved()._savedIndex, 0);
    save(0, 10, "");
    // Fills the remaining slots, so that the next new game finds none free and has to ask even in
    // the slot it was given.
    for (int slot = 1; slot < 10; ++slot) Act("Save", slot);
    begin();
    save(Saved()._savedIndex, 11, "No");
    EXPECT_EQ(gold(0), 10);
}

// What was saved over comes back as another game: the slots of the later one are not its own.
TEST_F(SavedGames, AskAgainOnceAnOlderGameIsRestored) {
    Party().goldCoins = 1;
    Act("Save", 0);
    Saved().NewGame();
    stage.Frames(60);
    Party().goldCoins = 2;
    // Slot 0 is written over by the second game, which makes the first one its backup. Slot 1
    // holds the second game too, and is the one asked about at the end.
    for (const int slot : {1, 0}) Act("Save", slot);
    Saved().EnablePopUp("Load");
    Saved().PrepToRestor();
    Press(*Shown().saveLoadButtons[0]);
    stage.Frames(60);
    ASSERT_EQ(Party().goldCoins, 1);
    Saved().EnablePopUp("Save");
    Press(*Shown().saveLoadButtons[1]);
    EXPECT_TRUE(IsOn(Shown().saveLoadTab->Child("Question")));
}

TEST_F(SavedGames, OfASecondStoryCanBeRestoredToo) {
    Progress().newGamePlus = true;
    // The second save to the slot turns the game with 1 coin into its backup.
    for (const int gold : {1, 2}) { Party().goldCoins = gold; Saved().SaveSlot(13); }
    Saved().EnablePopUp("Load");
    Saved().PrepToRestor();
    // For a second story the twelve buttons stand for the slots from 12 on, so slot 13 is button
    // 1.
    for (int i = 0; i < 12; ++i) EXPECT_EQ(Shown().saveLoadButtons[i]->IsActive(), i == 1) << i;
    Press(*Shown().saveLoadButtons[1]);
    stage.Frames(60);
    EXPECT_EQ(Party().goldCoins, 1);
    EXPECT_TRUE(Progress().newGamePlus);
}

// The end of a second story finds a free slot, if there is one, and disturbs nobody behind that.
TEST_F(SavedGames, MoveOnOnlyAsFarAsTheyMust) {
    // Slots 12, 13 and 15 are taken and 14 is free. Moving on puts 12 into 13 and 13 into 14,
    // where the chain ends; 15 and 23 stay as they are. A 0 in the table below stands for an empty
    // slot.
    for (const int slot : {12, 13, 15, 23}) { Party().goldCoins = slot; Saved().SaveSlot(slot); }
    Saved().MoveChaptersOn();
    for (const auto& [slot, gold] : {std::pair(12, 0), {13, 12}, {14, 13}, {15, 15}, {16, 0}, {23, 23}}) {
        std::string fault;
        const Ref<TransferData> game = Saved().ReadSlot(slot, fault);
        EXPECT_EQ(game ? game->myVariables->goldCoins : 0, gold) << slot;
    }
    EXPECT_TRUE(Saved().IsAnyChapterSaved());
}

// Whoever saves on the road reads where the game will go on, before and after.
TEST_F(SavedGames, FromTheHillRoadGoOnByTheFire) {
    Saved().PlayIntro();
    stage.Frames(60);
    ASSERT_EQ(Scene().sceneTitle, "The Hill Road");
    Act("Save", 2);
    Look("road_saved");
    // The description is read before loading and then compared with the title of the scene in
    // which the game really goes on.
    const std::string about = Saved().GetPrefSaveTime(2);
    Act("Load", 2);
    EXPECT_NE(about.find(Scene().sceneTitle), std::string::npos) << about;
}

TEST_F(SavedGames, DoNoHarmWhenTheyAreBroken) {
    Files::Write(Saved().NewSavePath(4), "not a game at all");
    Party().goldCoins = 5;
    Act("Load", 4);
    EXPECT_EQ(Party().goldCoins, 5);
    EXPECT_EQ(World::SceneName(), "underground_Zezivarod_Caverns_lvl1");
    // A failed load must also end the loading state, not merely keep the gold and the place.
    EXPECT_FALSE(Saved().nowLoading);
    Variables().savingDisabled = true;
    Act("Save", 5);
    EXPECT_FALSE(Files::Exists(Saved().GetLoadPath(5)));
    // A refused save may leave neither a file nor a note in the preferences, which would announce
    // a game that is not there.
    EXPECT_FALSE(Preferences::Has("Save5"));
}

TEST_F(SavedGames, StandInTheirWindow) {
    Act("Save", 0);
    Act("Save", 4);
    Saved().EnablePopUp("Load");
    const UIState& shown = Shown();
    for (int i = 0; i < 12; ++i) EXPECT_EQ(shown.saveLoadButtons[i]->IsActiveInScene(), i == 0 || i == 4) << i;
    EXPECT_EQ(shown.saveLoadButtons[4]->Child("Place")->Get<Label>()->text, "The Caverns of Zezivarod");
    EXPECT_NE(shown.saveLoadButtons[4]->Child("Party")->Get<Label>()->text.find("Zezu"), std::string::npos);
    Saved().PrepToDelete();
    // The first pass answers no, the second yes. Either answer ends the deleting mode, so it has
    // to be entered again for the second pass.
    for (const bool isMeant : {false, true}) {
        if (isMeant) Saved().PrepToDelete();
        Saved().SetSaveIndex(4);
        EXPECT_TRUE(Files::Exists(Saved().GetLoadPath(4))) << "it asks first";
        Saved().Answer(isMeant);
        EXPECT_EQ(Files::Exists(Saved().GetLoadPath(4)), !isMeant);
        EXPECT_FALSE(Saved().deleting);
    }
    EXPECT_TRUE(shown.saveLoadTab->IsActiveInScene());
    // The window is still open after the deletion, and the same call that opened it now closes it.
    Saved().EnablePopUp("Load");
    EXPECT_FALSE(shown.saveLoadTab->IsActiveInScene());
}

} // namespace
