/*
 * Checks what the party owns and where it stands: the size of the shared inventory, places in the
 * formation, the choice of a pickaxe, gems found by chance and recipes learned from a sheet. Most
 * tests set up a Game by hand, call one method of GameVariables and read the lists it has changed.
 * The inventory and pickaxe tests use Pack, which fills the shared inventory first.
 */
#include "combat/CombatController.h"
#include "economy/RecipeHolder.h"
#include "economy/RecipeList.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "rules/ItemAttributeModifier.h"
#include "tests/Game.h"
#include "ui/Bag.h"
#include "world/StashBase.h"

namespace {

// A shared inventory of so many places, of which the last ones are free.
struct Pack : Game {
    Pack(int places, int free) {
        party.inventoryHolder = Object::Make("Inventory");
        variables.myVariables->inventoryItemCount = places;
        // Filled places come first: 240 places with 4 free hold apples at 0 to 235 and blanks at
        // 236 to 239.
        for (int i = 0; i < places; ++i) Put(i < places - free ? Item("Apple") : Item("", "blank_item"));
    }
    // The holder's children, the item list and the stash list must stay equally long, so an item
    // goes into all three. The stored item count is not touched here.
    void Put(const Ref<ItemBase>& item) {
        Thing(item, party.inventoryHolder);
        party.inventoryItems.Add(item);
        party.inventoryItemsSB.Add(New<StashBase>());
    }
};

TEST(SharedInventory, GrowsBeforeItIsFullAndShrinksWhenABlockStandsEmpty) {
    struct Case { void (GameVariables::*check)(); int places, free, after; };
    constexpr auto grow = &GameVariables::CheckInventoryMax, shrink = &GameVariables::CheckReduceInventorySize;
    // A block has 120 places. Growth starts at 3 free, not at 4. Shrinking needs 121 free, so that
    // one place is still empty once the block is gone, and an empty inventory of 240 stays as it
    // is.
    for (const Case& c : {Case{grow, 240, 4, 240}, Case{grow, 240, 3, 360}, Case{shrink, 360, 120, 360}, Case{shrink, 360, 121, 240}, Case{shrink, 240, 240, 240}}) {
        SCOPED_TRACE(std::to_string(c.free) + " free of " + std::to_string(c.places));
        Pack game(c.places, c.free);
        // Both views start near the end, at 345 of 360. After shrinking to 240 such a start would
        // lie past the list, so it must be pulled back.
        game.party.itemStartNum = game.party.dupItemStartNum = c.places - 15;
        (game.variables.*c.check)();
        game.Frames();
        EXPECT_EQ(game.party.inventoryItems.Count(), c.after);
        EXPECT_EQ(game.party.inventoryItemsSB.Count(), c.after);
        EXPECT_EQ(game.party.inventoryHolder->ChildCount(), c.after);
        EXPECT_EQ(game.variables.myVariables->inventoryItemCount, c.after);
        EXPECT_LE(game.party.itemStartNum, c.after - game.ui.Bags().advanceBy);
        EXPECT_LE(game.party.dupItemStartNum, c.after - game.ui.Bags().advanceBy);
    }
}

TEST(Formation, GivesEveryHeroAPlaceWhileThereIsOne) {
    Game game;
    // Three columns of four cells: index 5 is cell (1, 1) and index 7 is (1, 3). The start {9, 9}
    // used below lies outside and matches none.
    for (int i = 0; i < 12; ++i) game.variables.formationPositions.Add(Cell{i / 4, i % 4});
    const List<std::string>& names = game.variables.myVariables->formationNames;
    const auto place = [&](const char* hero, int wanted, Vec3 start) {
        game.AddHero(hero).heroBase->formationIndex = wanted;
        game.party.allCharacterCC.Last()->combatStartPosition = start;
        game.variables.PlaceCharacterInFormation(*game.party.allCharacterControllers.Last());
        return game.party.allCharacterStats.Last()->heroBase->formationIndex;
    };
    EXPECT_EQ(place("Kara", 5, {9, 9}), 5);
    // Kara holds 5, so the last battle decides: 1.9 and 3.2 lose their fractions and give cell (1,
    // 3), index 7.
    EXPECT_EQ(place("Bren", 5, {1.9f, 3.2f}), 7) << "where it stood in the last battle";
    EXPECT_EQ(place("Tuva", 5, {9, 9}), 0);
    // The wanted place 0 is taken, so the free ones are given in order, except that 3 and 11, the
    // fourth cells of their columns, wait until the end.
    for (const int next : {1, 2, 4, 6, 8, 9, 10, 3, 11}) EXPECT_EQ(place(("Hero" + std::to_string(next)).c_str(), 0, {9, 9}), next) << "the edge comes last";
    // All twelve places are taken now: the hero keeps the index it asked for, but the name stored
    // there stays.
    EXPECT_EQ(place("Late", 0, {9, 9}), 0);
    EXPECT_EQ(names[0], "Tuva") << "nobody is pushed out";

    game.variables.RemoveCharacterFromFormation("Kara");
    EXPECT_EQ(names[5], "");
    EXPECT_EQ(names[7], "Bren");
}

TEST(Pickaxes, CutTheirOwnMetalAndSofterOnes) {
    Pack game(0, 0);
    const auto add = [&](ItemBase::MaterialType metal, float gems) {
        // All the pickaxes have Silver in their name, yet the material field decides: the iron one
        // is not chosen for silver below.
        const Ref<ItemBase> pickaxe = game.Item("Silver Pickaxe of Life");
        pickaxe->prefabName = "pickaxe_1-1";
        pickaxe->m_MaterialType = metal;
        pickaxe->itemAttributeModifiers.Add(New<ItemAttributeModifier>());
        pickaxe->itemAttributeModifiers[0]->modFindGems = gems;
        game.Put(pickaxe);
        return pickaxe;
    };
    EXPECT_FALSE(game.variables.CheckForPickAxe());
    const Ref<ItemBase> iron = add(ItemBase::MaterialType::Iron, 0);
    EXPECT_FALSE(game.variables.CheckForPickAxeMaterial("", true)) << "finds no gems";
    const Ref<ItemBase> corundum = add(ItemBase::MaterialType::Corundum, 3), silver = add(ItemBase::MaterialType::Silver, 3);

    EXPECT_TRUE(game.variables.CheckForPickAxe());
    EXPECT_TRUE(game.variables.CheckForPickAxeMaterial("Iron", false) == iron);
    // Iron does not cut silver. Corundum does, and it stands before the silver pickaxe in the
    // list.
    EXPECT_TRUE(game.variables.CheckForPickAxeMaterial("Silver", false) == corundum);
    EXPECT_TRUE(game.variables.CheckForPickAxeMaterial("", true) == corundum) << "the first of the best";
    EXPECT_FALSE(game.variables.CheckForPickAxeMaterial("", false));
}

TEST(Gems, ComeToLightByChance) {
    Game game;
    game.AddHero("Kara").findGems = 1.9f;
    struct Case { int roll; float bonus; int kind; const char* gem; };
    for (const Case& c : {
        Case{476, 2.5f, 0, ""}, Case{477, 2.5f, 0, "amethyst_1-1"},
        Case{499, 0, 8, "amethyst_1-1"}, Case{499, 0, 9, "emerald_1-1"}, Case{499, 0, 19, "sapphire_1-1"}, Case{499, 0, 20, "ruby_1-1"},
        Case{499, 0, 24, ""}, Case{499, 0, 28, ""}, Case{499, 0, 29, "diamond_1-1"},
    }) {
        Random::Next({double(c.roll)});
        // The second number is needed only if the first roll passes: 476 + 2.5 = 478.5 finds
        // nothing, 477 + 2.5 = 479.5 goes on to the kind. Even then there may be no gem, as with
        // 24 and 28.
        if (c.roll + c.bonus > 479) Random::Next({double(c.kind)});
        EXPECT_EQ(game.variables.RollForGem(c.bonus), c.gem) << c.roll << ", " << c.kind;
    }
}

TEST(Recipes, AreLearnedOnceAndOnlyIfThereAreSuch) {
    Game game;
    game.database.defaultRecipeHolder = game.Add<RecipeHolder>();
    game.AddAlert();
    const Ref<RecipeList> soup = New<RecipeList>();
    soup->recipeName = "Moon Soup";
    game.database.defaultRecipeHolder->potionRecipes = {soup};
    const Ref<ItemBase> sheet = game.Item("Recipe");
    sheet->attributeList.Add("Moon Soup");
    for (int time = 0; time < 2; ++time) game.variables.AddRecipe(*sheet);
    // An assertion that ends the test, since the next line reads the first entry.
    ASSERT_EQ(game.database._myRecipes.Count(), 1);
    EXPECT_TRUE(game.database._myRecipes[0] == soup);
    EXPECT_TRUE(game.variables.myRecipes == game.database._myRecipes);

    // Created only now, so that it counts just the warning about the unknown soup.
    Log::Collector log;
    sheet->attributeList[0] = "Sun Soup";
    game.variables.AddRecipe(*sheet);
    EXPECT_EQ(game.database._myRecipes.Count(), 1);
    EXPECT_EQ(log.warnings.size(), 1u);
}

} // namespace
