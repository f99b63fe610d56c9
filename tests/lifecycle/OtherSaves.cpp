/*
 * Tests how the game takes in saved games that have been moved, damaged, imported or marked with
 * an earlier version, and ends with a check of the statistics board. The usual path is to save a
 * running game, read its file into a TransferData with ReadGraph, change that object, write it
 * back with WriteGraph and load it. The live party, scenes and quests are then compared with what
 * was there before. Gold often serves as the mark that tells one saved game from another. Frames
 * have to pass after many of the loads before the results are looked at.
 */
#include "core/GameVariables.h"
#include "core/HeroBase.h"
#include "core/Named.h"
#include "core/ParserRecords.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/TransferData.h"
#include "core/VariableBase.h"
#include "economy/ShopBase.h"
#include "exploration/LoadNewArea.h"
#include "lifecycle/SavedRecords.h"
#include "lifecycle/StatTracker.h"
#include "platform/Label.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "story/AlertController.h"
#include "story/QuestBase.h"
#include "story/Quests.h"
#include "tests/Play.h"
#include "world/EntityState.h"
#include "world/StashBase.h"

namespace {

struct OtherSaves : Play {
    // The gold is set before saving so that the file can be recognised later by its amount.
    // FinishSaving comes before anything touches the file, because the tests go on to move, read
    // or overwrite it at once.
    void Save(int slot, int gold) {
        Party().goldCoins = gold;
        Saved().SaveSlot(slot);
        Saved().FinishSaving();
    }
    // Goes through the settings window as a player would. A few frames pass between opening it and
    // looking for the button inside.
    void ListSavedGames() {
        UI().ToggleSettings();
        stage.Frames(3);
        Press(*Shown().settingsUIElements[0]->Child("Menu")->Child("Load"));
    }
};

// From another machine, by way of the folder "import".
TEST_F(OtherSaves, TakeTheirPlacesWithoutLosingAnything) {
    const Files::Path folder = Files::Path(Saved().newDataPath) / "import";
    Files::MakeFolder(folder);
    Save(3, 33);
    // Moving the file leaves slot 3 empty and puts a real game into the import folder under the
    // name that belongs to slot 3. The next save to slot 3, with 1 coin, then makes the import
    // collide with a game already there.
    Files::Move(Saved().NewSavePath(3), folder / Saved().SaveName(3));
    Files::Write(folder / Saved().SaveName(5), "not a game at all");
    Save(3, 1);
    // Slot 3 gets a picture that belongs to the game with 1 coin. Once the imported game has taken
    // the slot, that picture must no longer be shown on its button.
    const std::vector<std::uint8_t> picture = Picture(4, 4).ToPng();
    Files::Write(Saved().PicturePath(3), {reinterpret_cast<const char*>(picture.data()), picture.size()});
    ListSavedGames();
    Press(*Shown().saveLoadTab->Child("Import"));
    Look("imported");
    EXPECT_TRUE(Shown().alertController->alertOpen) << "one of them was no game";
    Press(Shown().alertController->smallCloseButton->object);
    // The readable game has left the folder, while the unreadable file stays where the player put
    // it. The game that held slot 3 before is kept beside it under the backup name.
    EXPECT_FALSE(Files::Exists(folder / Saved().SaveName(3)));
    EXPECT_TRUE(Files::Exists(folder / Saved().SaveName(5)));
    EXPECT_TRUE(Files::Exists(Saved().NewSavePath(3) + ".preimport.bak"));
    EXPECT_FALSE(Shown().saveLoadButtons[3]->Child(1)->Get<Image>()->IsEnabled()) << "the picture shows another game";
    Press(*Shown().saveLoadButtons[3]);
    stage.Frames(60);
    // 33 is the gold of the imported game; 1 would mean that the slot still held the local one.
    EXPECT_EQ(Party().goldCoins, 33);
}

// Whatever is still known of a thing tells the rest.
TEST_F(OtherSaves, KeepThingsOfUnknownKinds) {
    Save(3, 3);
    // The list is copied before any load, since Party().inventoryItems is looked up again after
    // each one and compared with this copy item by item.
    const List<Ref<ItemBase>> things = Party().inventoryItems.Copy();
    // Finds the first thing that is a container. The search has no end condition, so it relies on
    // the party owning one. The same index is used for its contents in inventoryItemsSB.
    int bag = 0;
    while (!things[bag]->chest) ++bag;
    // The container must hold something from the start, or the check after loading would prove
    // nothing.
    ASSERT_FALSE(Party().inventoryItemsSB[bag]->myItems.IsEmpty());
    // A plain function pointer is enough because the lambdas below capture nothing.
    struct Case { const char* what; void (*spoil)(ItemBase&); };
    for (const auto& [what, spoil] : {Case{"material", [](ItemBase& it) { it.m_MaterialType = ItemBase::MaterialType(99); }},
                                      Case{"type", [](ItemBase& it) { it.m_ItemType = ItemBase::ItemType(-7); }},
                                      Case{"name of a satchel", [](ItemBase& it) { if (it.chest) it.prefabName = "sack"; }}}) {
        SCOPED_TRACE(what);
        std::string fault;
        // Slot 3 is read afresh for each case and the spoiled game goes to slot 4. So the damage
        // does not add up: in the second case the types are wrong but the materials are whole
        // again.
        const Ref<TransferData> game = ReadGraph<TransferData>(Files::Read(Saved().NewSavePath(3)).bytes, library, fault);
        for (const Ref<ItemBase>& item : game->inventoryItems) spoil(*item);
        Files::Write(Saved().NewSavePath(4), WriteGraph(*game, library));
        ASSERT_TRUE(Saved().LoadSlot(4));
        stage.Frames(60);
        for (int i = 0; i < things.Count(); ++i) {
            const ItemBase& item = *Party().inventoryItems[i];
            EXPECT_EQ(item.prefabName, things[i]->prefabName);
            EXPECT_EQ(item.m_ItemType, things[i]->m_ItemType) << item.prefabName;
            EXPECT_EQ(item.m_MaterialType, things[i]->m_MaterialType) << item.prefabName;
        }
        // In the third case the container's prefabName is replaced by "sack", and its contents
        // must still be found.
        EXPECT_FALSE(Party().inventoryItemsSB[bag]->myItems.IsEmpty());
    }
}

// What elixirs have added is in no other number, so it must come back by itself.
TEST_F(OtherSaves, OfEarlierVersionsAreBroughtUpToDate) {
    // Set before saving, so that the file carries the bonus and the load has something to bring
    // back.
    Party().allCharacterStats[0]->enhancedSTR = 2;
    GoTo("town_Dizaruz_indoors", {-1, 0}, 60);
    Save(3, 3);
    std::string fault;
    const Ref<TransferData> game = ReadGraph<TransferData>(Files::Read(Saved().NewSavePath(3)).bytes, library, fault);
    // The file was just written by the present game, so the version number and the old contents
    // are put in by hand. They have to be in place before WriteGraph.
    game->myVariables->versionNumber = "1.0.0.0";
    const Ref<ItemBase> potion = game->inventoryItems[0];
    potion->m_ItemType = ItemBase::ItemType::Potion;
    potion->prefabName = "rejuvination_1-1";
    potion->identifiedName = "Rejuvination Potion";
    // An emptied list stands for the old state; after loading, the moldy bread must be in it.
    Parser::GetHeroBase(game->heroBaseCollection, "butcher_1-1")->shopBase->itemsThatWillNotBeBought.Clear();
    // Of these three words "Book" has to survive the load, while the other two have to be gone.
    // Testing both sides shows that the list is neither left alone nor simply emptied.
    for (const char* word : {"Book", "Books", "Delicate Palatte"}) game->knownTopicWords.Add(word);
    Files::Write(Saved().NewSavePath(3), WriteGraph(*game, library));
    ASSERT_TRUE(Saved().LoadSlot(3));
    stage.Frames(60);
    EXPECT_EQ(Party().allCharacterStats[0]->enhancedSTR, 2);
    EXPECT_EQ(Progress().versionNumber, Saved().currentVersion);
    EXPECT_EQ(Party().inventoryItems[0]->identifiedName, "Rejuvenation Potion");
    EXPECT_TRUE(Parser::GetHeroBase(Saved()._heroBaseCollection, "butcher_1-1")->shopBase->itemsThatWillNotBeBought.Contains("moldy_bread_1-1"));
    EXPECT_TRUE(Saved()._knownTopicWords.Contains("Book"));
    EXPECT_FALSE(Saved()._knownTopicWords.Contains("Books") || Saved()._knownTopicWords.Contains("Delicate Palatte"));
}

// Once, however often it is loaded and saved again.
TEST_F(OtherSaves, OfTheVersionBeforeGetWhatCameSince) {
    GoTo("outdoor_White_Hill", {9, 3});
    Save(3, 3);
    std::string fault;
    const Ref<TransferData> game = ReadGraph<TransferData>(Files::Read(Saved().NewSavePath(3)).bytes, library, fault);
    game->myVariables->versionNumber = "1.9.0.0";
    // The template's item is copied deeply, so the changes below do not reach the template itself.
    const auto thing = [](const char* path) { return DeepCopy(Content::Template(path)->Get<ItemHolder>()->itemBase); };
    // The assignment makes boots and the first inventory entry the same object. Changing boots
    // afterwards therefore changes the game that is about to be written.
    const Ref<ItemBase> boots = game->inventoryItems[0] = thing("Prefabs/Items/Armor/wayfarer_boots_1-1"), torch = thing("Prefabs/Items/Weapon/torch_1-1");
    boots->itemAttributeModifiers[0]->modMovementRate = 0;
    torch->m_SecondaryDamageType = ItemBase::SecondaryDamageType::None;
    // Works on the scenes in the file as well as on the live ones, so the same lookup serves both
    // for preparing the game and for checking it.
    const auto hill = [](const List<Ref<SceneBase>>& scenes) { return Named::First(scenes, &SceneBase::sceneName, "outdoor_White_Hill"); };
    const Ref<StashBase> chest = New<StashBase>();
    chest->myItems.Add(torch);
    hill(game->lookupScene)->sceneStashes.Add(chest);
    const auto fighters = [&](const List<Ref<SceneBase>>& scenes) {
        return Named::First(hill(scenes)->_lookup_entities, &EntityState::_lookup_entityName, "vascatar_1-1/a")->mySpawnables;
    };
    fighters(game->lookupScene).Clear();
    fighters(game->lookupScene).Add("vascatar_1-1");
    game->myVariables->completedChapter1 = true;            // and yet "Seeking The Light" is open, and nobody has asked about nine lamps
    // The game was saved with this experience, and nothing has been earned since, so it is the
    // base for the sum checked after both loads.
    const float experience = Party().allCharacterStats[0]->experiencePoints;
    Files::Write(Saved().NewSavePath(3), WriteGraph(*game, library));
    // The first pass loads the edited file, the second the game saved at the end of the first.
    // Anything added twice would show here: three fighters instead of two, or the rewards counted
    // once more.
    for (int times = 1; times <= 2; ++times) {
        SCOPED_TRACE(times);
        ListSavedGames();
        Press(*Shown().saveLoadButtons[3]);
        stage.Frames(60);
        EXPECT_EQ(Party().inventoryItems[0]->itemAttributeModifiers[0]->modMovementRate, 1);
        EXPECT_EQ(hill(Saved()._lookupScene)->sceneStashes.Last()->myItems[0]->m_SecondaryDamageType, ItemBase::SecondaryDamageType::Fire);
        EXPECT_EQ(fighters(Saved()._lookupScene).Count(), 2) << "a moth comes along";
        // The reward is summed from the quests themselves, so the test holds if their amounts
        // change.
        float reward = 0;
        for (const char* name : {"Seeking The Light", "Nine Lamps"}) {
            const Ref<QuestBase> quest = Quests::Held(name);
            ASSERT_TRUE(quest && quest->completed) << name;
            reward += float(quest->expReward);
        }
        EXPECT_EQ(Party().allCharacterStats[0]->experiencePoints, experience + reward);
        // The alerts come one after the other in this order, and each must be dismissed to reach
        // the next. On the second pass the loop ends at once, and the check below wants no alert
        // open.
        for (const char* name : {"Seeking The Light", "Nine Lamps"}) {
            if (times == 2) break;
            EXPECT_EQ(Shown().alertController->displayText->text, name) << "each is told";
            Press(*Shown().alertController->continueButton);
        }
        EXPECT_FALSE(IsOn(Shown().alertScroll));
        Save(3, 3);
    }
}

// The end of a chapter moves on when another story ends. It is still the game to which a fallen party goes back, and goes on as what it
// was, unless it was chosen to begin once more.
TEST_F(OtherSaves, KnowTheSlotThatTheyWereReadFrom) {
    Save(12, 12);
    // The game with 12 coins now lies in slot 13, and slot 12 is filled again with one that has 1
    // coin. The gold thus tells which of the two slots was read.
    Files::Move(Saved().NewSavePath(12), Saved().NewSavePath(13));
    Save(12, 1);
    ASSERT_TRUE(Saved().LoadSlot(13));
    EXPECT_TRUE(Progress().newGamePlus);
    // Getting 12 coins means that slot 13 was remembered. With 1 coin it would have gone back to
    // slot 12, where the game was first saved.
    Saved().LoadLastSave();
    EXPECT_EQ(Party().goldCoins, 12);
    // Loading slot 13 had turned this on. It is cleared before slot 12 is written, and LoadLatest,
    // unlike the direct load above, must leave it cleared.
    Progress().newGamePlus = false;
    Save(12, 1);
    Saved().LoadLatest();
    EXPECT_FALSE(Progress().newGamePlus);
}

TEST_F(OtherSaves, AreCountedOnTheBoardOfTheVale) {
    GoTo("outdoor_Zezivarod_Vale", {33, 7});
    // Set before the board is opened, so that the label has a known number to show.
    Progress().statTracker->battlesFought = 7;
    ClickOn(Object::FindActive("Notice board")->Position());
    const Object& board = *Shown().object.Child("Windows")->Child("Statistics");
    Look("board");
    ASSERT_TRUE(board.IsActive());
    // Time stands still while the board is open, and has to run again once it is closed.
    EXPECT_EQ(Time::scale, 0);
    EXPECT_EQ(board.Child("battlesFought")->Child("Value")->Get<Label>()->text, "7");
    Press(*board.Child("Close"));
    EXPECT_FALSE(board.IsActive());
    EXPECT_EQ(Time::scale, 1);
    EXPECT_TRUE(Shown().buttonLineUp[0]->IsActive());
}

} // namespace
