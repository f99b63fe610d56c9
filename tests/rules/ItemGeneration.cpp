/*
 * Checks how items are generated: which template is picked, when metal, quality and enchantments
 * are added, and what names, pictures, spells and lore follow. A Market supplies the tables, a
 * hero, a scene level and an inventory of blank slots; items are then asked for by text through
 * GenerateStringItems, by group through GenerateItem and GenerateItemBase, or built bare for
 * ApplyBonuses. Random::Next queues draws in the order the rules take them, and DrawsLeft shows
 * whether all were used. Tests without a queue have to hold whatever chance brings.
 */
#include "combat/FeatController.h"
#include "combat/TraitHolder.h"
#include "core/SpellBase.h"
#include "core/TraitBase.h"
#include "economy/RecipeHolder.h"
#include "economy/RecipeList.h"
#include "lifecycle/StatTracker.h"
#include "platform/Random.h"
#include "platform/Widgets.h"
#include "presentation/DayNightController.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemGeneration.h"
#include "rules/ItemPictures.h"
#include "rules/NecklaceSprites.h"
#include "rules/RecipeMaker.h"
#include "rules/RingSprites.h"
#include "rules/StashSprites.h"
#include "tests/Game.h"
#include "ui/Bag.h"
#include "world/StashBase.h"

// How chance makes items, out of the game's own templates and tables.

namespace {

using Block = ItemAttributeModifier;
using Type = ItemBase::ItemType;

struct Market : Game {
    DayNightController& clock = Serve(tracker.dayNightController);
    SkillsHolder& skills = Serve(database.defaultSkillsHolder);
    TraitHolder& traits = Serve(database.traitHolder);
    RecipeHolder& recipes = Serve(database.defaultRecipeHolder);
    // Members are built in the order they stand, so Kara is in the party before the constructor
    // body asks for its first member.
    EntityStats& kara = AddHero("Kara");

    Market() {
        const Handle<Object> tables = Content::Template("Prefabs/Game/items");
        const GameVariables& items = *tables->Get<GameVariables>();
        variables.listOfDirectories = items.listOfDirectories;
        variables.itemAttributes = items.itemAttributes;
        variables.specialAttributes = items.specialAttributes;
        variables.attributeNames = items.attributeNames;
        tracker.ringSprites = tables->Get<RingSprites>();
        tracker.necklaceSprites = tables->Get<NecklaceSprites>();
        tracker.stashSprites = tables->Get<StashSprites>();
        party.allCharacterCC[0]->featController = party.partyMembers[0]->Add<FeatController>();
        scene.sceneLevel = 5;
        clock.globalTime = 8;
        variables.myVariables->_acceleratedTime = 1;
        for (const char* spell : {"MagicMissile", "Shock", "Haste"}) {
            skills.mySpells.Add(New<SpellBase>());
            skills.mySpells.Last()->skillName = spell;
            // With Haste at tier 3 and the others at 1, an item of level 2 finds just two spells
            // to lend.
            skills.mySpells.Last()->spellTier = spell == std::string("Haste") ? 3 : 1;
            skills.mySpells.Last()->canBeRandom = true;
        }
        party.inventoryHolder = Object::Make("inventory");
        ui.Bags().combatItemsHolder = Object::Make("on the way");
        // A slot is three things at one index: the item, its StashBase and a child of
        // inventoryHolder. A free slot holds a blank_item rather than nothing, so a find takes
        // over a slot and the number of slots stays 6.
        for (int i = 0; i < 6; ++i) {
            party.inventoryItems.Add(Item("", "blank_item"));
            party.inventoryItemsSB.Add(New<StashBase>());
            Thing(party.inventoryItems.Last(), party.inventoryHolder)->SetActive(false);
        }
    }

    // Follows the handle without a check, so a result that may be empty has to be tested first, as
    // Make does.
    static Ref<ItemBase> Of(Handle<Object> thing) { return thing->Get<ItemHolder>()->itemBase; }
    // A text that makes nothing gives an empty list, which becomes null here, so a test can simply
    // ask whether there is an item.
    Ref<ItemBase> Make(const std::string& text) {
        const List<Handle<Object>> made = GF::GenerateStringItems({text});
        return made.IsEmpty() ? nullptr : Of(made[0]);
    }
    int GroupOf(const std::string& folder) { return GF::GetDirectoryNumFromName(folder); }
};

// Moon (not 0: none) and place in the list come first of every bonus.
constexpr double noMoon = 50;

TEST(ItemGeneration, MakesWhatItIsAskedFor) {
    Market game;
    // Texts read folder/thing/metal, with a tier or a star for an enchantment as fourth part. The
    // unknown weapon and the unknown folder drop out without leaving a gap, so the armour is at
    // index 1 though it was asked for third.
    const List<Handle<Object>> made = GF::GenerateStringItems({"Blank/blank_item/Default", "Weapon/no_such_thing_1-1", "Armor/Random/Default/1", "Nothing/Random/Default/1"});
    ASSERT_EQ(made.Count(), 2);
    EXPECT_EQ(made[0]->name, "blank_item");
    EXPECT_FALSE(made[0]->IsActive());
    const ItemBase& armour = *game.Of(made[1]);
    EXPECT_EQ(armour.m_ItemType, Type::Armor);
    EXPECT_EQ(armour.itemTier, 1);
    EXPECT_EQ(made[1]->name, armour.prefabName);
    EXPECT_FALSE(made[1]->IsActive());
    EXPECT_TRUE(armour.madeAdjustments && armour.randomlyGenerated);
    EXPECT_GT(armour.value, 0);
    // Market sets globalTime to 8 and _acceleratedTime to 1; 7 is the difference.
    EXPECT_EQ(armour.timeCreated, 7);
    EXPECT_TRUE(GF::GenerateStringItems(nullptr) == nullptr);
}

TEST(ItemGeneration, ChangesMetalAndEnchantsOnDemand) {
    using enum ItemBase::MaterialType;
    struct Case { const char* text; std::initializer_list<double> draws; ItemBase::MaterialType metal; bool isEnchanted; };
    for (const Case& c : {
        // For a sword, Random takes one draw for the metal: 0.9 leaves it Iron, 0.91 makes it
        // Silver. The staff stays Wood and takes none. With a star the draws go on after the
        // metal's 0.2: no moon, 0 for the first bonus in the list, 1 for its amount, which gives
        // modSTR 1. The gem gets no enchantment in spite of its star.
        Case{"Weapon/long_sword_1-1/Silver",   {},                              Iron,   false},
        Case{"Weapon/long_sword_1-1/Random",   {0.9},                           Iron,   false},
        Case{"Weapon/long_sword_1-1/Random",   {0.91},                          Silver, false},
        Case{"Weapon/long_sword_1-1/Random/*", {0.2, noMoon, 0, 1},             Iron,   true},
        Case{"Weapon/staff_1-1/Random",        {},                              Wood,   false},
        Case{"Gem/ruby_1-1/Default/*",         {},                              Gem,    false},
    }) {
        SCOPED_TRACE(c.text);
        Market game;
        // Queued once the Market stands, so that nothing in its set-up can take a draw meant for
        // the item.
        Random::Next(c.draws);
        const Ref<ItemBase> item = game.Make(c.text);
        EXPECT_EQ(Random::DrawsLeft(), 0);
        EXPECT_EQ(item->m_MaterialType, c.metal);
        EXPECT_EQ(item->forcedEnchant, c.isEnchanted);
        EXPECT_EQ(item->generateFromScratch, !c.isEnchanted);
        // The enchantment is a block of its own behind the one from the template, hence index 1
        // below.
        EXPECT_EQ(item->itemAttributeModifiers.Count(), c.isEnchanted ? 2 : 1);
        if (c.isEnchanted) EXPECT_EQ(item->itemAttributeModifiers[1]->modSTR, 1);
    }
}

TEST(ItemGeneration, GivesAUniqueThingOnlyOnce) {
    Market game;
    const std::string dagger = "Weapon/duskfang_1-1";
    EXPECT_TRUE(game.Make(dagger));
    game.variables.myVariables->uniquesObtained.Add("Duskfang");
    EXPECT_FALSE(game.Make(dagger));
    // There are two reasons to refuse the dagger: its name among the uniques obtained, or the
    // thing itself in the bags. Clearing the list lets the second be tested alone.
    game.variables.myVariables->uniquesObtained.Clear();
    // The list and the holder's child stand for the same slot, so both have to show the new item.
    game.party.inventoryItems[2] = game.Item("Duskfang");
    game.party.inventoryHolder->Child(2)->Get<ItemHolder>()->itemBase = game.party.inventoryItems[2];
    EXPECT_FALSE(game.Make(dagger));
}

TEST(ItemGeneration, DrawsOnlyWhatFits) {
    Market game;
    // The words to leave out are compared with several properties: here the unique flag, a weapon
    // class and a prefab name, and further down "Weapon", which shuts out the whole group.
    const List<std::string> noBlades = {"unique", "Sword", "hand_axe_1-1"};
    for (int i = 0; i < 50; ++i) {
        const Ref<ItemBase> weapon = game.Of(GF::GenerateItem(9, game.GroupOf("Weapon"), "OneHanded", noBlades, false));
        EXPECT_EQ(weapon->m_WeaponType, ItemBase::WeaponType::OneHanded);
        EXPECT_NE(weapon->m_WeaponClass, ItemBase::WeaponClass::Sword);
        EXPECT_NE(weapon->prefabName, "hand_axe_1-1");
        const Ref<ItemBase> ware = game.Of(GF::GenerateItem(9, game.GroupOf("Weapon"), "", List<std::string>(newList), true));
        EXPECT_TRUE(ware->canBeGenerated || ware->shopOnly);
        EXPECT_FALSE(ware->unique);
    }
    EXPECT_FALSE(GF::GenerateItem(0, game.GroupOf("Weapon"), "", List<std::string>(newList), false)) << "nothing is that poor";
    EXPECT_FALSE(GF::GenerateItem(9, game.GroupOf("Weapon"), "", {"Weapon"}, false));
    // For the same 0 that gets nothing from GenerateItem, GenerateItemBase hands out a blank_item
    // instead of null.
    EXPECT_EQ(GF::GenerateItemBase(0, game.GroupOf("Weapon"))->prefabName, "blank_item");
    // An unknown folder gives 0 and no error, so a 0 does not prove that the folder was found.
    EXPECT_EQ(game.GroupOf("Nothing"), 0);
}

TEST(ItemGeneration, MakesSomeBetterAndTemplatesNever) {
    struct Case { const char* when; std::initializer_list<double> rolls, more; float honed; bool isSuperior; int blocks; std::string folder = "Clothing", thing = "shirt_1-1"; };
    for (const Case& c : {
        // The three rolls decide on special, superior and enchanted, in this order: 88, 93 and 88
        // just miss, 89, 94 and 89 hit. Behind them come the draws that a hit uses up, such as no
        // moon, first in the list and 3, which gives modHoned 3. An enchantment adds a second
        // block; the other two change the first.
        Case{"just not",      {88, 93, 88}, {},               0, false, 1},
        Case{"special",       {89, 0, 0},   {noMoon, 0, 3},   3, false, 1},
        Case{"superior",      {0, 94, 0},   {4},              0, true,  1, "Shield", "wooden_buckler_1-1"},
        Case{"enchanted",     {0, 0, 89},   {noMoon, 0, 1},   0, false, 2},
    }) {
        SCOPED_TRACE(c.when);
        Market game;
        // The new group goes to the end of the list, so the count before adding is its number.
        const int group = game.variables.listOfDirectories.Count();
        // Market took this list over from the tables template. Without the copy the extra group
        // could end up in the template and be seen by other tests.
        game.variables.listOfDirectories = game.variables.listOfDirectories.Copy();
        game.variables.listOfDirectories.Add(New<DirectoryArray>());
        game.variables.listOfDirectories.Last()->itemDirectory = {c.folder};
        const Handle<Object> origin = Content::Template("Prefabs/Items/" + c.folder + "/" + c.thing);
        // The first draw picks the folder, of which there is one, and the second the thing. Its
        // index is looked up, so further templates in the folder don't upset the case.
        Random::Next({0, double(Content::Templates("Prefabs/Items/" + c.folder).IndexOf(origin))});
        Random::Next(c.rolls);
        Random::Next(c.more);
        const Ref<ItemBase> made = GF::GenerateItemBase(5, group);
        EXPECT_EQ(Random::DrawsLeft(), 0);
        EXPECT_EQ(made->itemAttributeModifiers[0]->modHoned, c.honed);
        EXPECT_EQ(made->itemAttributeModifiers[0]->superior, c.isSuperior);
        EXPECT_EQ(made->itemAttributeModifiers.Count(), c.blocks);
        EXPECT_EQ(made->hasBeenModified, c.more.size() > 0);
        EXPECT_EQ(made->generateFromScratch, c.more.size() == 0);

        // Later items are made from the same template, so what was given to this one must not show
        // up there.
        const ItemBase& pattern = *game.Of(origin);
        EXPECT_EQ(pattern.itemAttributeModifiers.Count(), 1);
        EXPECT_EQ(pattern.itemAttributeModifiers[0]->modHoned, 0);
        EXPECT_FALSE(pattern.itemAttributeModifiers[0]->superior || pattern.hasBeenModified || pattern.madeAdjustments);
    }
}

TEST(ItemGeneration, CharmsFollowTheScene) {
    Market game;
    // GenerateItem is passed 9 both times, so the difference in tier comes from sceneLevel.
    for (const auto& [level, tier] : {std::pair{2, 1}, {10, 8}}) {
        game.scene.sceneLevel = level;
        EXPECT_EQ(game.Of(GF::GenerateItem(9, game.GroupOf("Charm"), "", List<std::string>(newList), false))->itemTier, tier);
    }
}

// ---- Bonuses

TEST(ItemBonuses, AreDrawnByTheirNames) {
    struct Case {
        const char* when; Type type; ItemBase::BodyPlacement place; List<std::string> names; int level; std::initializer_list<double> draws;
        const char* field; float amount; bool hidesIt;
    };
    using enum ItemBase::BodyPlacement;
    for (const Case& c : {
        // The draws are moon, place, amount. A resistance counts its amount by five. A first draw
        // of 0 is a moon and costs one draw more. Fire on a trinket draws its chance, 80, before
        // the 2. On a helmet fire is refused and a place drawn again: modDodge comes if the list
        // has it, otherwise fire is taken after all. A one-handed weapon swaps modTwoHandedWeapons
        // at place 0 for its own skill if that is listed. modFine on a shield brings a second
        // bonus, modStrReq, with three draws of its own.
        Case{"attributes grow slowly",            Type::Armor,  Head,    {"modSTR"},                                     7, {noMoon, 0, 3},       "modSTR", 3, true},
        Case{"resistances come in fives",         Type::Armor,  Head,    {"modResistFire"},                              1, {noMoon, 0, 1},       "modResistFire", 5, true},
        Case{"a moon makes it stronger",          Type::Armor,  Head,    {"modDodge"},                                   1, {0, 3, 0, 3},         "modDodge", 3, true},
        Case{"fire may burn",                     Type::Charm,  Trinket, {"modFireDamage"},                              2, {noMoon, 0, 80, 2},   "modChanceToBurn", 80, true},
        Case{"helmets don't burn",                Type::Armor,  Head,    {"modFireDamage", "modDodge"},                  2, {noMoon, 0, 0, 1},    "modDodge", 1, true},
        Case{"unless there is nothing else",      Type::Armor,  Head,    {"modFireDamage"},                              2, {noMoon, 0, 0, 1},    "modFireDamage", 1, true},
        Case{"some names mean nothing",           Type::Armor,  Head,    {"modHitPoints", "null", "modLuck", "modDodge"}, 2, {noMoon, 1, 0, 1},   "modDodge", 1, true},
        Case{"weapons teach their own skill",     Type::Weapon, Weapon,  {"modTwoHandedWeapons", "modOneHandedWeapons"}, 2, {noMoon, 0, 1},       "modOneHandedWeapons", 1, true},
        Case{"if the list has it",                Type::Weapon, Weapon,  {"modTwoHandedWeapons"},                        2, {noMoon, 0, 1},       "modTwoHandedWeapons", 1, true},
        Case{"quality is seen at once",           Type::Weapon, Weapon,  {"modHoned"},                                   2, {noMoon, 0, 2},       "modHoned", 2, false},
        Case{"and makes armour lighter",          Type::Shield, Shield,  {"modFine"},                                    2, {noMoon, 0, 2, noMoon, 0, 1}, "modStrReq", 1, false},
    }) {
        SCOPED_TRACE(c.when);
        Market game;
        const Ref<ItemBase> item = New<ItemBase>();
        const Ref<Block> block = New<Block>();
        item->m_ItemType = c.type;
        item->m_BodyPlacement = c.place;
        item->m_WeaponType = ItemBase::WeaponType::OneHanded;
        item->chanceToBurn = 21;
        item->strReq = 5;
        item->itemAttributeModifiers.Add(block);
        Random::Next(c.draws);
        block->ApplyBonuses(*item, c.names, c.level);
        EXPECT_EQ(Random::DrawsLeft(), 0);
        EXPECT_EQ(GetNumber(*block, c.field), c.amount);
        EXPECT_EQ(item->needsIdentification, c.hidesIt);
        // The first draw is the moon's, so miala has to be true where that is 0 and false
        // elsewhere.
        EXPECT_EQ(block->miala, *c.draws.begin() == 0);
    }
}

TEST(ItemBonuses, LendSpellsThatTheItemLacks) {
    Market game;
    const Ref<ItemBase> ring = New<ItemBase>();
    ring->m_ItemType = Type::Ring;
    // All three blocks are on the ring before the first is filled, so that a block can be checked
    // against the spells the others already lend.
    for (int i = 0; i < 3; ++i) ring->itemAttributeModifiers.Add(New<Block>());
    for (const Ref<Block>& block : ring->itemAttributeModifiers) block->ApplyBonuses(*ring, {"modSTR"}, 2);
    const auto& blocks = ring->itemAttributeModifiers;
    EXPECT_FALSE(blocks[0]->modExtraSpell.empty() || blocks[1]->modExtraSpell.empty());
    EXPECT_NE(blocks[0]->modExtraSpell, blocks[1]->modExtraSpell);
    EXPECT_EQ(blocks[2]->modExtraSpell, "") << "only two are so easy";
    const std::string before = blocks[0]->modExtraSpell;
    // The second block holds the other tier 1 spell, so a new try finds no replacement and has to
    // leave the old spell in place.
    blocks[0]->ApplyBonuses(*ring, {"modSTR"}, 2);
    EXPECT_EQ(blocks[0]->modExtraSpell, before) << "there is no other";
    game.skills.mySpells.Clear();
    blocks[2]->ApplyBonuses(*ring, {"modSTR"}, 2);
    EXPECT_EQ(blocks[2]->modExtraSpell, "");
}

TEST(ItemBonuses, HurtKindsOfMonsters) {
    Market game;
    game.variables.typeAttributes = {"Human", "Dragon"};
    const Ref<ItemBase> sword = game.Item("Sword");
    sword->unidentifiedName = "Sword";
    sword->itemAttributeModifiers.Add(New<Block>());
    Block& block = *sword->itemAttributeModifiers[0];
    // Four draws for each call: moon, place, amount, kind. In the first call 4 becomes 0.4, and
    // kind 0 is Dragon because Human no longer stands in front of it. The second call fills index
    // 1 and leaves the first entry as it was.
    Random::Next({noMoon, 0, 4, 0, noMoon, 0, 1, 29});
    block.ApplyBonuses(*sword, {"modMonsterType"}, 4);
    block.ApplyBonuses(*sword, {"modMonsterType"}, 4);
    EXPECT_EQ(block.modMonsterType[0], "Dragon");
    EXPECT_EQ(block.modMonsterTypeMult[0], 0.4f);
    EXPECT_EQ(block.modMonsterType[1], "Giant") << "the last of 30: Human went from the front of the list, so that the kind stays";
    EXPECT_FALSE(sword->needsIdentification);
    EXPECT_EQ(sword->identifiedName, "Sword of the Hunter");
    EXPECT_EQ(game.variables.typeAttributes.Count(), 2);
}

TEST(ItemBonuses, NameTheItemOnce) {
    // The tier chooses the name, and the last name goes on upwards: 12 and 40 both give Giant.
    for (const auto& [tier, name] : {std::pair{4, "Sword of the Ox"}, {7, "Sword of the Bear"}, {12, "Sword of the Giant"}, {40, "Sword of the Giant"}}) {
        Market game;
        const Ref<ItemBase> sword = game.Item("Sword");
        sword->unidentifiedName = "Sword";
        sword->itemTier = tier;
        // The first bonus that has a name settles it: modHoned and modNothing bring none, modSTR
        // names the sword, and modAGI comes too late to change that.
        for (const char* bonus : {"modHoned", "modNothing", "modSTR", "modAGI"}) Block().AssignExtraNames(*sword, bonus);
        EXPECT_EQ(sword->identifiedName, name);
    }
}

TEST(ItemBonuses, TeachAboutMonstersWithoutTouchingTheCatalogue) {
    struct Case { const char* kind; float known; float after; int kinds; };
    for (const Case& c : {
        // Knowledge is raised to 1 but not lowered: nothing and 0.5 both become 1, while 1.5
        // stays. In known, -1 means no entry yet; in after, it means that no trait came back, as
        // for Fae, which the catalogue lacks.
        Case{"Vermin", -1,   1,   1},
        Case{"Vermin", 0.5f, 1,   1},
        Case{"Vermin", 1.5f, 1.5f, 1},
        Case{"Fae",    -1,   -1,  0},
    }) {
        SCOPED_TRACE(c.kind + std::to_string(c.known));
        Market game;
        game.traits.typeTraits.Add(New<TraitBase>());
        game.traits.typeTraits[0]->assignmentIdentifier = "Vermin";
        if (c.known >= 0) {
            // A deep copy, so that setting amountKnown on the player's entry leaves the
            // catalogue's at 0.
            game.database._knownMonsterTypes.Add(DeepCopy(game.traits.typeTraits[0]));
            game.database._knownMonsterTypes[0]->amountKnown = c.known;
        }
        const Ref<ItemBase> book = New<ItemBase>();
        book->setName = c.kind;
        const Ref<TraitBase> learned = Block().SelectLowestLoreType(*book);
        EXPECT_EQ(learned ? learned->amountKnown : -1, c.after);
        EXPECT_EQ(game.database._knownMonsterTypes.Count(), c.kinds);
        EXPECT_EQ(game.traits.typeTraits[0]->amountKnown, 0) << "the next new game begins without it";
    }
}

// ---- Pictures, finds and recipes

TEST(ItemPictures, AreDrawnOnceAndKept) {
    Market game;
    const Ref<ItemBase> ring = game.Make("Ring/ring_1-1");
    EXPECT_LT(ring->ringIndex2, 2);
    EXPECT_FALSE(ring->generateFromScratch);

    ring->ringIndex2 = 1;
    const Handle<Object> thing = game.Thing(ring);
    thing->Add<SpriteRenderer>();
    GF::CheckForPictures(thing, *ring);
    EXPECT_EQ(ring->ringIndex2, 1);
    EXPECT_EQ(thing->Get<SpriteRenderer>()->sprite, game.tracker.ringSprites->ringSpritesTiers[0]->ringSprites[1]);

    // An index within the pictures, like the 1 above, is kept; 9999 lies beyond them and is drawn
    // anew. Without an object there is no sprite to set, so the index is all that changes.
    ring->ringIndex2 = 9999;
    GF::CheckForPictures({}, *ring);
    EXPECT_LT(ring->ringIndex2, 2) << "a chest may draw it before there is an object";
}

TEST(ItemPictures, PreciousNecklacesResound) {
    // The gift depends on the material and goes to a necklace with hardly any resonance: Gold at
    // 0.5 jumps to 5, yet Gold at 3 stays at 3, so 5 is not a minimum.
    for (const auto& [material, before, after] : {std::tuple{"Gold", 0.5f, 5.f}, {"Gold", 3.f, 3.f}, {"Chitin", 0.f, 2.f}, {"Bone", 0.f, 2.f}, {"Iron", 0.f, 1.f}}) {
        Market game;
        const Ref<ItemBase> necklace = game.Item("Necklace", "necklace_1-1");
        necklace->SetMaterialType(material);
        // This first call meets a necklace without blocks and has to get by without reaching for
        // block 0.
        GF::CheckForNecklaceThings({}, *necklace);
        necklace->itemAttributeModifiers.Add(New<Block>());
        necklace->itemAttributeModifiers[0]->modResonance = before;
        GF::CheckForNecklaceThings({}, *necklace);
        EXPECT_EQ(necklace->itemAttributeModifiers[0]->modResonance, after);
    }
}

TEST(ItemFinds, GoIntoTheSharedInventory) {
    Market game;
    game.ui.mainCanvas = Object::Make("canvas");
    game.ui.Bags().popUpGem = Object::Make("pop-up");
    Object::Make("gem", game.ui.Bags().popUpGem)->Add<Image>();
    // A reference to the live counter, so the checks below see what has been counted since.
    const int& mined = game.variables.myVariables->statTracker->gemsMined;

    Random::Next({100});
    GF::CheckForGemChange(50);
    EXPECT_EQ(mined, 0);
    // For a chance of 50, a draw of 100 finds nothing and 450 finds a gem; the 0 after it picks
    // the amethyst. Two equal gems share slot 0 as a stack of 2, which leaves slot 1 to the bread.
    Random::Next({450, 0, 450, 0});
    for (int i = 0; i < 2; ++i) GF::CheckForGemChange(50);
    GF::AddWeakItem("Food/moldy_bread_1-1");
    // The frames have to run before the checks: by then the finds have left combatItemsHolder and
    // replaced blanks in the bags, so there are still six children.
    game.Frames();
    EXPECT_EQ(mined, 2);
    EXPECT_EQ(game.party.inventoryItems[0]->prefabName, "amethyst_1-1");
    EXPECT_EQ(game.party.inventoryItems[0]->numberInStack, 2);
    EXPECT_EQ(game.party.inventoryHolder->Child(1)->name, "moldy_bread_1-1");
    EXPECT_EQ(game.party.inventoryHolder->ChildCount(), 6);
    EXPECT_EQ(game.ui.Bags().combatItemsHolder->ChildCount(), 0);
    // One pop-up for each gem and none for the bread.
    EXPECT_EQ(game.ui.mainCanvas->ChildCount(), 2);
}

TEST(Recipes, TellOfWhatIsNotKnownYet) {
    Market game;
    for (const char* potion : {"Healing", "Mana"}) {
        game.recipes.potionRecipes.Add(New<RecipeList>());
        game.recipes.potionRecipes.Last()->recipeName = potion;
    }
    const List<Ref<RecipeList>>& known = game.variables.myRecipes;
    known.Add(DeepCopy(game.recipes.potionRecipes[0]));         // as a saved game gives it back
    const Ref<ItemBase> first = game.Make("Recipe/potion_recipe_1-1");
    game.Frames();
    // The known Healing is a copy and not the catalogue's object, so it has to be recognised by
    // what it says for Mana to be the one left.
    EXPECT_EQ(first->attributeList[0], "Mana");
    EXPECT_EQ(known.Count(), 1) << "a sheet teaches nobody before it is had";

    known.Add(DeepCopy(game.recipes.potionRecipes[1]));
    const Ref<ItemBase> second = game.Make("Recipe/potion_recipe_1-1");
    game.Frames();
    EXPECT_FALSE(second->attributeList[0].empty()) << "all are known: it repeats one of them";

    known.Clear();
    const Handle<Object> again = Content::Template("Prefabs/Items/Recipe/potion_recipe_1-1")->Copy();
    // Handed over before the first frame, which is when a fresh sheet gets its recipe. This one
    // already has its attributeList filled, and that has to keep it from choosing again.
    again->Get<ItemHolder>()->itemBase = first;
    game.Frames();
    EXPECT_EQ(first->attributeList[0], "Mana") << "what a saved sheet says stays";
}

} // namespace
