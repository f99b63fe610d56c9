/*
 * Checks the arithmetic and bookkeeping of the shared bags on a small made-up game, without
 * presses or frames. A place in the bags exists several times over: as a child of the holder, as
 * an entry in the list of items and as one in the list of stashes, and moving, stacking or
 * splitting has to keep these in step. The tests build a short row of named places, make one or
 * two calls and compare the row, where a dash is a free place.
 */
#include "rules/ItemAttributeModifier.h"
#include "tests/ui/Carrying.h"
#include "ui/Bag.h"
#include "world/StashController.h"

namespace {

TEST(SharedInventory, FindsAFreePlace) {
    Carrying game({"sword", "", ""});
    // Place 1 is free as well, but it is marked as emptySlot, so both searches must pass over it
    // and give 2.
    game.ui.Bags().emptySlot = game.party.inventoryHolder->Child(1);
    EXPECT_EQ(game.ui.Bags().FindBlankSlotInSharedInv(game.party.inventoryHolder), game.party.inventoryHolder->Child(2));
    EXPECT_EQ(game.ui.Bags().FindBlankSlotInSharedInvNum(), 2);
}

TEST(SharedInventory, GrowsWhenAPlaceIsAskedFor) {
    Carrying full({"sword", "axe"});
    full.party.itemStartNum = 15;
    // With both places taken there is no number to give, and the result is itemStartNum made
    // negative. Callers have to check the sign before using it as a place.
    EXPECT_EQ(full.ui.Bags().FindBlankSlotInSharedInvNum(), -15);
    EXPECT_EQ(full.ui.Bags().FindBlankSlotInSharedInv(full.party.inventoryHolder)->SiblingIndex(), 2);
    EXPECT_EQ(full.party.inventoryItems.Count(), 122);
    EXPECT_EQ(full.variables.myVariables->inventoryItemCount, 122);
    // Only the shared bags grow; a full or foreign holder gives an empty handle.
    EXPECT_FALSE(full.ui.Bags().FindBlankSlotInSharedInv(full.ui.Bags().combatItemsHolder));
}

TEST(SharedInventory, ThingsChangePlaces) {
    Carrying game({"sword", "", "axe", "", "", "", ""});
    game.clock.globalTime = 3;
    const Handle<Object> chest = game.Thing(game.Item("chest"), game.ui.Bags().combatItemsHolder);
    chest->Get<ItemHolder>()->itemBase->chest = true;
    // The stash goes along with the chest, into the list that runs beside the items.
    chest->Add<StashController>()->stashBase = New<StashBase>();
    const Handle<Object> freePlace = game.party.inventoryHolder->Child(1);
    // The chest and the free place change holders, so neither row loses or gains a place.
    EXPECT_EQ(game.ui.Bags().SendItemToSharedInventory(freePlace, chest, chest->Get<ItemHolder>()->itemBase), 0);
    EXPECT_EQ(game.Order(), "sword chest axe - - - -") << "four are free: it does not grow";
    EXPECT_EQ(game.party.inventoryItemsSB[1], chest->Get<StashController>()->stashBase);
    EXPECT_EQ(freePlace->Parent(), game.ui.Bags().combatItemsHolder);
    EXPECT_EQ(game.At(1).gatherGlobalTime, 3);

    // With false as the last argument the thing itself is handed back. A blank has taken place 1,
    // while the chest hangs on at the end as an eighth child, so the caller must take it out, as
    // the test does next.
    const Handle<Object> taken = game.ui.Bags().ReplaceItemWithBlank(chest, game.party.inventoryHolder, 1, false);
    EXPECT_EQ(taken, chest);
    EXPECT_EQ(chest->SiblingIndex(), 7) << "one too many: the caller's";
    chest->SetParent({});
    game.ui.Bags().ReplaceItemWithBlank(game.party.inventoryHolder->Child(2), game.party.inventoryHolder, 2, true);
    EXPECT_EQ(game.Order(), "sword - - - - - -");
    EXPECT_NE(game.party.inventoryItemsSB[1], chest->Get<StashController>()->stashBase);
}

TEST(SharedInventory, StacksWhatIsAlike) {
    // Each case changes one trait of an exact copy. Five and five just fill a stack of ten; six
    // would make eleven, and then nothing moves at all, not even the part that would fit.
    struct Case { const char* when; void (*change)(ItemBase&); bool stacks; };
    for (const Case& c : {
        Case{"alike",              [](ItemBase&) {}, true},
        Case{"one too many",       [](ItemBase& i) { i.numberInStack = 6; }, false},
        Case{"a smaller stack",    [](ItemBase& i) { i.stackMax = 9; }, false},
        Case{"another thing",      [](ItemBase& i) { i.prefabName = "pear"; }, false},
        Case{"another material",   [](ItemBase& i) { i.m_MaterialType = ItemBase::MaterialType::Gold; }, false},
        Case{"better made",        [](ItemBase& i) { i.hasBeenModified = true; }, false},
        Case{"enchanted",          [](ItemBase& i) { i.itemAttributeModifiers.Add(New<ItemAttributeModifier>()); }, false},
        Case{"stronger",           [](ItemBase& i) { i.itemAttributeModifiers[0]->modHitPoints = 3; }, false},
    }) {
        SCOPED_TRACE(c.when);
        Carrying game({"sword", "apple", ""});
        game.At(1).itemAttributeModifiers.Add(New<ItemAttributeModifier>());
        game.At(1).numberInStack = 5;
        game.At(1).stackMax = 10;
        // A deep copy, so that a changed modifier belongs to the copy alone. Were it shared, the
        // last case would change both and they would still be alike.
        const Ref<ItemBase> more = DeepCopy(game.party.inventoryItems[1]);
        c.change(*more);
        const int count = more->numberInStack;
        // Both calls see the same pair, yet the count may move only once: 5 and 5 become 10 and 0,
        // and asking again with nothing left still gives the same answer.
        EXPECT_EQ(game.ui.Bags().CheckForStacking(game.At(1), *more), c.stacks);
        EXPECT_EQ(game.ui.Bags().CheckForFreeStackMatch(*more, {}), c.stacks);
        EXPECT_EQ(more->numberInStack, c.stacks ? 0 : count);
        EXPECT_EQ(game.At(1).numberInStack, c.stacks ? 10 : 5);
    }
}

TEST(SharedInventory, SplitsAStack) {
    Carrying game({"sword", "apple", "", "", "", "", ""});
    const Handle<TextGraphic> display = game.ui.Bags().splitNumberDisplay = game.Add<Label>();
    game.ui.Bags().currentItem = game.party.inventoryHolder->Child(1);
    game.ui.Bags().currentItemBase = game.party.inventoryItems[1];
    game.At(1).numberInStack = 5;
    // Each step starts from the last amount and is held between 1 and 4, one less than the stack,
    // so that something stays behind: 1 + 2 is 3, 3 + 9 stops at 4, 4 - 1 is 3.
    for (const auto& [step, amount] : {std::pair{-3, 1}, {2, 3}, {9, 4}, {-1, 3}}) {
        game.ui.Bags().ChangeAmountToImpliment(step);
        EXPECT_EQ(game.ui.Bags().amountToImpliment, amount);
        EXPECT_EQ(display->text, std::to_string(amount));
    }
    // The amount stands at 3, so the stack of five becomes 2 and 3. The new part goes to the first
    // free place and is then the one selected.
    game.ui.Bags().SplitItems();
    EXPECT_EQ(game.Order(), "sword apple apple - - - -");
    EXPECT_EQ(game.At(1).numberInStack, 2);
    EXPECT_EQ(game.At(2).numberInStack, 3);
    EXPECT_EQ(game.ui.Bags().dummySlot->name, "ItemInv_Slot-2");
    EXPECT_EQ(game.ui.Bags().previouslySelectedItem, game.ui.Bags().dummySlot);
}

TEST(SharedInventory, MendsWhatIsWorn) {
    Carrying game({});
    EntityStats& kara = game.AddHero("Kara");
    const Ref<ItemBase> ring = game.Item("ring"), cap = game.Item("cap");
    // The ring gets three modifiers, one of them without a set name.
    for (const char* set : {"Old", "", "New"}) {
        ring->itemAttributeModifiers.Add(New<ItemAttributeModifier>());
        ring->itemAttributeModifiers.Last()->setName = set;
    }
    kara.myWornEquipmentIB[11] = ring;
    kara.myWornEquipmentIB[2] = cap;
    // Worn things are evened out both ways: the cap, given no modifier, ends with one, and the
    // ring is cut from three to two. The newest must survive the cut.
    game.ui.Bags().ResolveMissingOrExtra(kara);
    EXPECT_EQ(cap->itemAttributeModifiers.Count(), 1);
    ASSERT_EQ(ring->itemAttributeModifiers.Count(), 2);
    EXPECT_EQ(ring->itemAttributeModifiers[1]->setName, "New");
}

} // namespace
