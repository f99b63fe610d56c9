/*
 * Tests how the party keeps the things in the scene in line with their item records, for a hero's
 * equipment and for the shared inventory. A thing is an object whose ItemHolder points to its
 * record, and one index serves both the list of records and the children of the holder.
 * RegenerateEquipSetup puts the worn places in order, while GenerateSharedItems builds the
 * inventory from the database and corrects records on the way. One test follows effects instead,
 * which the leader shows for the hidden first member.
 */
#include "presentation/ImageMatcher.h"
#include "presentation/ToggleLight.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/StatChange.h"
#include "tests/Game.h"
#include "world/StashBase.h"

using Place = EntityStats::Place;

static Ref<ItemBase> RecordOf(const Handle<Object>& thing) { return thing->Get<ItemHolder>()->itemBase; }

TEST(PartyEquipment, AlwaysHasTwelvePlaces) {
    Game game;
    EntityStats& kara = game.AddHero("Kara");
    game.party.inventoryHolder = Object::Make("Inventory");
    kara._ItemChest->DestroyNow();
    const Handle<Object> ring = Game::Thing(Game::Item("Ring"), kara.equipmentHolder), kept = Game::Thing(Game::Item("Cloak"), kara.equipmentHolder);
    // Hat and Cloak are both in the inventory by record, but the cloak's thing still hangs among
    // the equipment. It has to move over and become child 1, as its record has index 1. The ring
    // is in neither list, so its thing is destroyed.
    for (const Ref<ItemBase>& item : {Game::Item("Hat"), RecordOf(kept)}) game.party.inventoryItems.Add(item);
    Game::Thing(game.party.inventoryItems[0], game.party.inventoryHolder);

    game.party.RegenerateEquipSetup(kara);
    game.Frames();
    ASSERT_EQ(kara.equipmentHolder->ChildCount(), Place::count);
    EXPECT_EQ(kara.equipmentHolder->Child(Place::Chest)->name, "blank_item");
    for (int place = 0; place < Place::count; ++place) EXPECT_EQ(RecordOf(kara.equipmentHolder->Child(place)), kara.myWornEquipmentIB[place]) << place;
    EXPECT_FALSE(ring) << "it belonged nowhere";
    ASSERT_EQ(game.party.inventoryHolder->ChildCount(), 2);
    EXPECT_EQ(game.party.inventoryHolder->Child(1), kept);
}

TEST(PartyEquipment, FightersKeepWhatTheyHold) {
    Game game;
    EntityStats& kara = game.AddHero("Kara");
    CombatController& fighter = *kara.entityController->combatController;
    // Shield and sword are known to the fighter alone, neither to the equipment holder nor to the
    // worn records. Both have to be filled from the fighter, not the other way round.
    fighter.myShield = Game::Thing(Game::Item("Shield"));
    fighter.myWeapon = Game::Thing(Game::Item("Sword"));
    game.party.RegenerateEquipSetup(kara);
    EXPECT_EQ(kara.equipmentHolder->Child(Place::Shield), fighter.myShield);
    EXPECT_EQ(kara.equipmentHolder->Child(Place::Weapon), fighter.myWeapon);
    EXPECT_EQ(kara.myWornEquipmentIB[Place::Weapon], RecordOf(fighter.myWeapon));
}

TEST(PartyEquipment, TheLeaderShowsWhatWorksOnTheFirstMember) {
    Game game;
    EntityStats& kara = game.AddHero("Kara");
    PlayerController& leader = game.AddLeader();
    // Each call gives Kara one more effect with an outline to be copied. The handle returned
    // becomes empty when the effect is destroyed, unlike a plain reference.
    const auto suffer = [&] {
        StatChange& effect = *kara.object.Add<StatChange>();
        effect.attachedTo = kara.object;
        effect.outliner = Object::Make("outline", kara.object);
        effect.outliner->Add<SpriteRenderer>();
        effect.outliner->Add<ImageMatcher>();
        effect.Created();                           // her own object is hidden
        return Handle<StatChange>(effect);
    };
    suffer();
    const Handle<StatChange> glow = suffer();
    glow->effect = Object::Make("glow", kara.object);
    glow->effect->Add<SpriteRenderer>();
    // The first effect has an outline, the second an outline and a glow, which makes 3 pictures.
    // The second round shows that copies made earlier are replaced, or there would be 6.
    for (int again = 0; again < 2; ++again) {
        game.party.SetCharacterBuffPositions(true);
        game.Frames();
        EXPECT_EQ(leader.myEntityController->extraOutliners.Count(), 3);
        EXPECT_EQ(leader.object.ChildCount(), 3);
    }
    EXPECT_EQ(leader.object.Child(0)->Get<ImageMatcher>()->entityController, leader.myEntityController);
    glow->ReturnStatsToNormal();
    game.Frames();
    EXPECT_EQ(leader.object.ChildCount(), 1) << "both of its pictures are gone";
    // In camp the first member is seen in person, so the leader has to drop the last copy too.
    game.tracker.toggleLight->camping = true;
    game.party.MatchOutlinersToPlayer();
    game.Frames();
    EXPECT_EQ(leader.object.ChildCount(), 0);
}

// ---- The shared inventory

struct Bags : Game {
    Bags() {
        party.inventoryHolder = Object::Make("Inventory");
        variables.myVariables->inventoryItemCount = 12;
    }
    // The list holds references to the items, so the item returned here stays valid when more are
    // carried, and the tests can read from it what GenerateSharedItems changed.
    ItemBase& Carry(const std::string& name, int count = 1, ItemBase::ItemType type = ItemBase::ItemType::Blank) {
        database._inventoryItems.Add(Item(name));
        ItemBase& item = *database._inventoryItems.Last();
        item.m_ItemType = type;
        item.numberInStack = count;
        return item;
    }
};

TEST(PartyInventory, HasAThingForEveryPlace) {
    Bags game;
    const ItemBase &few = game.Carry("a", 0), &many = game.Carry("b", 12000);
    game.Carry("dagger_1-1", 1, ItemBase::ItemType::Weapon).strReq = 99;
    // The stack sizes are brought into the range 1 to 9999 in the record itself, so 0 becomes 1
    // and 12000 becomes 9999. Three things are carried, and blank ones fill the other nine places.
    game.party.GenerateSharedItems();
    EXPECT_EQ(few.numberInStack, 1);
    EXPECT_EQ(many.numberInStack, 9999);
    ASSERT_EQ(game.party.inventoryItems.Count(), 12);
    ASSERT_EQ(game.party.inventoryItemsSB.Count(), 12);
    ASSERT_EQ(game.party.inventoryHolder->ChildCount(), 12);
    EXPECT_EQ(game.party.inventoryHolder->Child(2)->name, "dagger_1-1");
    EXPECT_EQ(RecordOf(game.party.inventoryHolder->Child(2)), game.database._inventoryItems[2]);
    EXPECT_EQ(game.party.inventoryItems[2]->strReq, 4) << "as the game has it now";
    EXPECT_EQ(game.party.inventoryItems[11]->prefabName, "blank_item");

    game.party.inventoryHolder->Child(0)->DestroyNow();
    game.party.RefillMIssingItems();
    EXPECT_EQ(game.party.inventoryHolder->ChildCount(), 12);
}

TEST(PartyInventory, CountsMoonstonesAlsoInChests) {
    Bags game;
    for (int stones : {5, 7}) game.Carry("moonstones_1-1", stones);
    ItemBase& satchel = game.Carry("satchel_1-1", 1, ItemBase::ItemType::Chest);
    satchel.chest = true;
    satchel.holdAmount = 6;
    // Stashes go by the index of the item they belong to. The satchel is the third item, so its
    // contents are in stash 2, and the two before it only keep the count. In all there are 5 + 7 +
    // 3 = 15 stones, and the one item inside is filled up to the 6 that holdAmount allows.
    for (int i = 0; i < 3; ++i) game.database._inventoryItemsSB.Add(New<StashBase>());
    StashBase& contents = *game.database._inventoryItemsSB[2];
    contents.dropStash = true;
    contents.myItems.Add(Game::Item("moonstones_1-1"));
    contents.myItems[0]->numberInStack = 3;
    game.party.GenerateSharedItems();
    EXPECT_EQ(game.variables.myVariables->moonstoneCount, 15);
    EXPECT_EQ(contents.myItems.Count(), 6);
    EXPECT_EQ(game.party.inventoryItemsSB[2], game.database._inventoryItemsSB[2]);
}

TEST(PartyInventory, MendsWhatEarlierVersionsWrote) {
    Bags game;
    ItemBase &slag = game.Carry("planar_slag_1-1"), &ore = game.Carry("x"), &gel = game.Carry("green_gel_1-1");
    ore.unidentifiedName = "Iron Ore";
    slag.itemAttributeModifiers = newList;
    game.party.GenerateSharedItems();
    EXPECT_EQ(slag.itemAttributeModifiers[0]->modExtraSpell, "Gravitanos");
    EXPECT_TRUE(ore.isOre);
    EXPECT_EQ(gel.itemToReplace, "Special/bucket_1-1");
    // Only a missing modifier is supplied. One that is there stays as it is, so running the repair
    // again does not undo a change.
    slag.itemAttributeModifiers[0]->modExtraSpell = "Heal";
    game.party.GenerateSharedItems();
    EXPECT_EQ(slag.itemAttributeModifiers[0]->modExtraSpell, "Heal");
}
