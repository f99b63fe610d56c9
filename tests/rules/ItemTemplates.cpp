/*
 * Loads the game's own item prefabs and the tables kept beside them, and checks that they agree
 * with each other and with the names that rules look up. Wares gathers the items into a map keyed
 * by folder and file name, and the tests walk that map or hold a table against it. The first test
 * opens the content folder before it builds Wares, because the members of Wares fetch their
 * template while they are being constructed.
 */
#include "platform/Sprite.h"
#include "rules/AttributeNames.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemUseController.h"
#include "rules/NecklaceSprites.h"
#include "rules/RingSprites.h"
#include "rules/StashSprites.h"
#include "tests/Game.h"
#include "world/StashController.h"
#include <gmock/gmock.h>
#include <set>

// The game's own items, and the tables by which chance makes them.

namespace {

using Type = ItemBase::ItemType;

// items is read through tables, so tables must stay declared above it: members are initialised in
// the order of their declaration.
struct Wares : Game {
    const Handle<Object> tables = Content::Template("Prefabs/Game/items");
    const GameVariables& items = *tables->Get<GameVariables>();

    // Keys are what is left of a path after the folder and its slash. std::size of the literal
    // counts its closing null, so 14 characters go and not 13: Prefabs/Items/Gem/ruby_1-1 becomes
    // Gem/ruby_1-1. A template without an ItemHolder is passed over.
    std::map<std::string, Ref<ItemBase>> All() const {
        std::map<std::string, Ref<ItemBase>> all;
        for (const std::string& path : Content::Paths("templates", "Prefabs/Items"))
            if (const Handle<ItemHolder> holder = Content::Template(path)->Get<ItemHolder>()) all[path.substr(std::size("Prefabs/Items"))] = holder->itemBase;
        return all;
    }
};

TEST(ItemTemplates, AreWholeAndWhereTheGameLooksForThem) {
    Content::Open(contentFolder);
    Wares game;
    std::set<std::string> sets{"Any"};               // matches all of them
    for (const auto& set : game.items.setAttributes) sets.insert(set->setName);
    const auto all = game.All();
    EXPECT_THAT(Content::Complaints(), testing::IsEmpty());

    for (const auto& [path, item] : all) {
        SCOPED_TRACE(path);
        // The folder is the kind and the file is the prefabName, so changing either means moving
        // the prefab.
        EXPECT_EQ(path, NameOf(item->m_ItemType) + "/" + item->prefabName);
        const Object& thing = *Content::Template("Prefabs/Items/" + path);
        EXPECT_EQ(thing.name, item->prefabName);
        // Ends the whole test at the first item without a picture; the EXPECT checks around it
        // note a failure and go on.
        ASSERT_TRUE(thing.Get<SpriteRenderer>() && thing.Get<SpriteRenderer>()->sprite);
        if (item->m_ItemType == Type::Blank) continue;

        EXPECT_TRUE(item->prefabName.ends_with("_1-1") || item->prefabName == "spellbook_clarity_1");       // by that name a new game takes it away
        EXPECT_FALSE(item->unidentifiedName.empty() || item->identifiedName.empty() || item->itemAttributeModifiers.IsEmpty());
        EXPECT_EQ(item->canBeEquipped, item->m_BodyPlacement != ItemBase::BodyPlacement::None);
        EXPECT_TRUE(item->setName.empty() || item->m_ItemType == Type::LoreBook || sets.count(item->setName));
        // Works both ways: a consumable item needs an onConsume that StaticInfo knows, and an item
        // that isn't consumable must not name one.
        EXPECT_EQ(item->consumable, ItemUseController::StaticInfo().FindOperation(item->onConsume) != nullptr);
        EXPECT_TRUE(item->itemToReplace.empty() || all.count(item->itemToReplace));
        if (item->m_ItemType == Type::Weapon) EXPECT_NE(item->m_DamageType, ItemBase::DamageType::None);
        if (item->m_ItemType == Type::Chest) EXPECT_TRUE(item->chest && thing.Get<StashController>()->dropStash);
    }
}

// Rules look for these by name, by kind or by what they can do.
TEST(ItemTemplates, HoldOneOfEachKindThatARuleNames) {
    Wares game;
    const auto all = game.All();
    for (const char* path : {"Blank/blank_item", "Weapon/shepherds_crook_1-1", "Weapon/pickaxe_1-1", "Food/moldy_bread_1-1", "Food/bread_loaf_1-1", "Food/milk_bucket_1-1",
                             "Food/nutritious_gel_1-1", "Special/bucket_1-1", "Special/moonstones_1-1", "Potion/healing_1-1", "Potion/mana_1-1", "Potion/rejuvination_1-1",
                             "Charm/charm_glyph_1-1", "Chest/satchel_1-1", "Gem/amethyst_1-1", "Gem/emerald_1-1", "Gem/sapphire_1-1", "Gem/ruby_1-1", "Gem/diamond_1-1",
                             "Ingredient/iron_ore_1-1", "Ingredient/silver_ore_1-1", "Ingredient/corundum_ore_1-1"})
        EXPECT_TRUE(all.count(path)) << path;

    // A plain function pointer, so the conditions below can capture nothing. count is the least
    // number wanted: a second bow is welcome, but fewer than three Wayfarer pieces fail.
    struct Case { const char* what; bool (*is)(const ItemBase&); int count; };
    for (const Case& c : {
        Case{"unique",                 [](const ItemBase& i) { return i.unique; }, 1},
        Case{"only in shops",          [](const ItemBase& i) { return i.shopOnly && !i.canBeGenerated; }, 1},
        Case{"of one set",             [](const ItemBase& i) { return i.setName == "Wayfarer"; }, 3},
        Case{"bow",                    [](const ItemBase& i) { return i.m_WeaponClass == ItemBase::WeaponClass::Bow; }, 1},
        Case{"arrows",                 [](const ItemBase& i) { return i.m_ItemType == Type::Arrow; }, 1},
        Case{"spell book",             [](const ItemBase& i) { return i.m_ItemType == Type::SpellBook && !i.attributeList.IsEmpty(); }, 1},
        Case{"ring of many looks",     [](const ItemBase& i) { return i.m_ItemType == Type::Ring && i.randomRingImage; }, 1},
        Case{"necklace of many looks", [](const ItemBase& i) { return i.m_ItemType == Type::Necklace && i.randomRingImage; }, 1},
        Case{"book about monsters",    [](const ItemBase& i) { return i.invokeOnGenerate == "SelectLowestLoreType"; }, 1},
        Case{"stone to sharpen with",  [](const ItemBase& i) { return i.identifiedName == "Elder Stone" && i.isOre; }, 1},
        Case{"stone to enchant with",  [](const ItemBase& i) { return i.identifiedName == "Manatite" && i.isOre; }, 1},
        Case{"codex",                  [](const ItemBase& i) { return i.unidentifiedName == "Codex"; }, 1},
    }) EXPECT_GE(std::ranges::count_if(all, [&](const auto& entry) { return c.is(*entry.second); }), c.count) << c.what;
}

TEST(ItemTables, FitTheirItems) {
    Wares game;
    const auto all = game.All();
    for (const Ref<DirectoryArray>& group : game.items.listOfDirectories)
        for (const std::string& folder : group->itemDirectory) EXPECT_FALSE(Content::Paths("templates", "Prefabs/Items/" + folder).empty()) << folder;
    // Serves to look up field names. A listed name must be a float of the block; modMonsterType is
    // let through by name because it holds kinds of monsters as text.
    const ItemAttributeModifier block;
    for (const auto& list : {game.items.itemAttributes, game.items.specialAttributes})
        for (const std::string& name : list) EXPECT_TRUE(name == "modMonsterType" || FieldOf<float>(block, name)) << name;
    for (const auto& names : game.items.attributeNames) EXPECT_EQ(names->progressiveNames.Count(), 3) << names->attributeName;
    // An entry added to one of these tables needs a partner in the other.
    EXPECT_EQ(game.items.materialColor.Count(), game.variables.materialValue.Count());
    EXPECT_EQ(game.items.randomMetals.Count(), 3);

    const auto rings = game.tables->Get<RingSprites>()->ringSpritesTiers;
    const auto necklaces = game.tables->Get<NecklaceSprites>()->necklaceSpritesTiers;
    const auto chests = game.tables->Get<StashSprites>()->stashSpritesTiers;
    for (const auto& [path, item] : all) {
        // Despite their names, randomRingImage and ringIndex1 serve other kinds too: a necklace is
        // held against the necklace tiers, and what is neither ring nor necklace against the stash
        // tiers. The index counts from zero, so with 3 tiers 2 is the highest that fits.
        if (!item->randomRingImage) continue;
        const int tiers = item->m_ItemType == Type::Ring ? rings.Count() : item->m_ItemType == Type::Necklace ? necklaces.Count() : chests.Count();
        EXPECT_LT(item->ringIndex1, tiers) << path;
    }
}

} // namespace
