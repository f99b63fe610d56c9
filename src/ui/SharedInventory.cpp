/*
 * Moves, swaps, stacks and splits items while keeping the party's objects and records in step:
 * child i of `inventoryHolder` belongs to entry i of `inventoryItems` and `inventoryItemsSB`.
 * SendItemToSharedInventory and SplitItems note the places first, move the objects, then write the
 * records at those same indices. The longest path is SplitItems: it gets a free place from
 * FindBlankSlotInSharedInv, puts a copy there, divides the count and calls Select before the lists
 * are redrawn.
 */
#include "ui/Bag.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "exploration/PartyController.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/Widgets.h"
#include "presentation/DayNightController.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "tutorial/ButtonBlinker.h"
#include "ui/ButtonTimer.h"
#include "ui/FoundCard.h"
#include "ui/UIState.h"
#include "world/StashBase.h"
#include "world/StashController.h"

DESCRIBE(Bag, SplitItems, ChangeAmountToImpliment, ToggleSlotSizes, ChangeInventoryRange, ChangeDupInventoryRange, ChangeInventoryRangeMax,
         ChangeDupInventoryRangeMax, SetWhichSideScroll, DuplicateSlots, ToggleSortingMenu, SortByItemType, SortByNewest, SortByValue,
         SortByUnidentified, SortBySellable, SortByAll, CloseStash, FetchStashItemStats, TakeItem, TakeGold, TakeAllItems, CollectItems,
         IncreaseCombatStartNum, ToggleWeildTowHanded, EquipItem, UnequipItem, FetchInventoryItemStats, FetchCharacterItemStats,
         ConsumeItemProxy, ConsumeItemWithChar, IdentifyItem, ReadNote, TrashPrep, TrashItem, SetHightlightTrash, ToggleShowStats,
         ToggleShowResist, ToggleInventory, SetInventoryOnlyState, ToggleEquip, RefreshIcons, MarkForSale, PutIntoChest);

void Bag::Start() {
    ListIconHolders();
    if (slotTemplate && ItemInvSlot.IsEmpty()) PopulateSlots(3, 5);
}

// The mark of a free place: InsertBlankSlot gives this name and FreePlace looks for it, so both
// must use the same text.
static constexpr const char* blankName = "blank_item";

// The first free place, counted from 0. `emptySlot` is passed over even if it bears the blank's
// name, so it is not handed out for an item.
int Bag::FreePlace(const Object& holder) const {
    for (int i = 0; i < holder.ChildCount(); ++i)
        if (const Handle<Object> child = holder.Child(i); child->name == blankName && child != emptySlot) return i;
    return -1;
}

Handle<Object> Bag::FindBlankSlotInSharedInv(Handle<Object> whereToLook) {
    const int place = FreePlace(*whereToLook);
    if (place >= 0) {
        Log::Line("Blank Slot found at Slot: ", place);
        return whereToLook->Child(place);
    }
    if (whereToLook != Party().inventoryHolder) return {};
    // Read before CheckInventoryMax adds places, as the old count is the index of the first new
    // one: with 30 children, 0 to 29, that is child 30.
    const int firstNew = whereToLook->ChildCount();
    Variables().CheckInventoryMax();
    Log::Line("Had to make more space");
    return whereToLook->Child(firstNew);
}

int Bag::FindBlankSlotInSharedInvNum() {
    Log::Line("Finding Blank Slot, Num");
    const int place = FreePlace(*Party().inventoryHolder);
    if (place < 0) return -Party().itemStartNum;
    Log::Line("Index Num", place);
    return place;
}

int Bag::SendItemToSharedInventory(Handle<Object> replacedObject, Handle<Object> replacingItem, const Ref<ItemBase>& thisItem) {
    PartyController& party = Party();
    Log::Line("Sending ", thisItem->prefabName, " to Shared Inventory");
    const Handle<Object> destination = replacedObject->Parent();
    Handle<Object> source = replacingItem->Parent();
    if (!source) {
        source = combatItemsHolder;
        Log::Line("REPLACING SOURCE: ", source->name);
    }
    // Both places are read before anything moves, since a move renumbers siblings. If the replaced
    // object stands at 4 and the other at 2 in another holder, the first goes in at 2 and pushes
    // the second to 3, which then leaves for 4; the neighbours end where they were.
    const int place = replacedObject->SiblingIndex(), formerPlace = replacingItem->SiblingIndex();
    replacedObject->SetParent(source);
    replacedObject->SetSiblingIndex(formerPlace);
    replacingItem->SetParent(destination);
    replacingItem->SetSiblingIndex(place);

    if (destination == party.inventoryHolder) {
        if (thisItem->chest) party.inventoryItemsSB[place] = replacingItem->Get<StashController>()->stashBase;
        party.inventoryItems[place] = thisItem;
    }
    // If the open drop stash itself lies in the bag, the swap may have moved it, so its contents
    // are entered again under its present index.
    const bool isChestInBag = currentStashC && currentStashC->dropStash && currentStashC->object.Parent() == party.inventoryHolder;
    if (isChestInBag) party.inventoryItemsSB[currentStashC->object.SiblingIndex()] = currentStashC->stashBase;
    Variables().CheckInventoryMax();
    // Zero means not yet stamped; an item that is moved again keeps its first time.
    if (thisItem->gatherGlobalTime == 0) thisItem->gatherGlobalTime = Clock().WorldTime();
    return formerPlace;
}

// ---- The empty item

Handle<Object> Bag::InsertBlankSlot(Handle<Object> whereToInsert) {
    const Handle<Object> blank = blankItem->Copy(whereToInsert);
    blank->name = blankName;
    blank->SetActive(false);
    return blank;
}

Handle<Object> Bag::ReplaceItemWithBlank(Handle<Object> itemToReplace, Handle<Object> itemHolder, int itemIndex, bool shouldIDestroy) {
    Log::Line("Replacing ", itemToReplace->name, " with Blank");
    // The item goes to the end first, so that the blank can take its index without shifting the
    // rest. Of 15 children with the item at 4, those from 5 to 14 slip to 4 to 13; the blank put
    // in at 4 pushes them back, and the item ends as child 15.
    itemToReplace->SetSiblingIndex(itemToReplace->Parent()->ChildCount());
    const Handle<Object> blank = InsertBlankSlot(itemHolder);
    blank->SetSiblingIndex(itemIndex);
    Log::Line("New item Loc: ", itemHolder->name);
    const Ref<ItemBase> record = blank->Get<ItemHolder>()->itemBase;

    PartyController& party = Party();
    if (itemHolder == party.inventoryHolder) {
        Log::Line("Replacing INVENTORY Item with Blank");
        party.inventoryItems[itemIndex] = record;
        party.inventoryItemsSB[itemIndex] = New<StashBase>();
    } else if (itemHolder->name == "ItemContainer") {
        const Handle<StashController> stash = itemHolder->Parent()->Get<StashController>();
        if (stash && stash->dropStash) {
            Log::Line("This was a drop stassh");
            stash->stashBase->myItems[itemIndex] = record;
            stash->itemsInContainer[itemIndex] = blank;
            AllowSaleIfEmpty(*stash);
        }
    }
    if (!shouldIDestroy) return itemToReplace;
    Log::Line("DESTROYED!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!: ", itemToReplace->name);
    // Detached before it is destroyed, so that the holder's child count is right at once, whenever
    // the destruction takes effect.
    itemToReplace->SetParent({});
    itemToReplace->Destroy();
    return blank;
}

// ---- Stacks

static bool AreAlike(const ItemBase& a, const ItemBase& b) {
    const auto &blocksA = a.itemAttributeModifiers, &blocksB = b.itemAttributeModifiers;
    if (a.prefabName != b.prefabName || a.m_MaterialType != b.m_MaterialType || a.engravedName != b.engravedName) return false;
    // Equal counts are checked before the loop, which uses one index for both lists. An item with
    // `hasBeenModified` matches nothing, not even its twin.
    if (a.hasBeenModified || b.hasBeenModified || blocksA.Count() != blocksB.Count()) return false;
    for (int i = 0; i < blocksA.Count(); ++i) if (!blocksA[i]->CompareToThis(*blocksB[i])) return false;
    return true;
}

// Two stacks merge whole or not at all, and the smaller limit counts: with limits of 20 and 10, 6
// and 4 fit, 6 and 5 do not. A limit below 2 means that the thing does not stack.
bool Bag::CheckForStacking(const ItemBase& thisItem1, const ItemBase& thisItem2) const {
    const int most = std::min(thisItem1.stackMax, thisItem2.stackMax);
    if (most < 2 || !AreAlike(thisItem1, thisItem2)) return false;
    Log::Line("Items have the same name");
    return thisItem1.numberInStack + thisItem2.numberInStack <= most;
}

bool Bag::CheckForFreeStackMatch(ItemBase& thisItem, Handle<Object>) {
    if (thisItem.numberInStack >= thisItem.stackMax) return false;
    for (const Ref<ItemBase>& other : Party().inventoryItems)
        if (CheckForStacking(*other, thisItem)) {
            Log::Line("Stacking ", thisItem.prefabName, " with another item");
            // The whole count moves over and leaves zero behind; the emptied record and its object
            // still exist and are the caller's to remove.
            other->numberInStack += std::exchange(thisItem.numberInStack, 0);
            return true;
        }
    return false;
}

void Bag::SplitItems() {
    // A stack of 5 and an amount of 7 give 4; a single item gives 0, and nothing happens.
    const int amount = std::min(amountToImpliment, currentItemBase->numberInStack - 1);        // one stays
    if (amount < 1) return;
    PartyController& party = Party();
    const Handle<Object> freePlace = FindBlankSlotInSharedInv(party.inventoryHolder);
    Log::Line("Object I am splitting:", currentItem->name);
    splitItem = currentItem->Copy(Vec3());
    splitItem->name = currentItem->name;
    Log::Line("Splitting Item Stack: ", splitItem->name);
    const int place = freePlace->SiblingIndex();
    Log::Line("Replaced Index: ", place);
    freePlace->SetParent({});
    freePlace->Destroy();
    splitItem->SetParent(party.inventoryHolder);
    splitItem->SetSiblingIndex(place);

    // The copy's record goes into the list at the index of its object. Taking 2 from 5 then leaves
    // 3, so the sum stays the same.
    const Ref<ItemBase> part = splitItem->Get<ItemHolder>()->itemBase;
    party.inventoryItems[place] = part;
    part->numberInStack = amount;
    currentItemBase->numberInStack -= amount;
    Log::Line("Added ", amount, " to ", part->prefabName);

    Select(currentItemBase);
    UIState& shown = Shown();
    Bag& bags = shown.Bags();
    bags.PopulateSharedInventory();
    bags.PopulatePersonalInventory();
    if (!Shown().talking) bags.FetchInventoryItemStats();
    Log::Line("Split Object: ", splitItem->name);
    Variables().CheckInventoryMax();
}

// Services show the inventory beside a conversation, where the slot itself is chosen.
void Bag::Select(const Ref<ItemBase>& item) {
    // The search runs from the back and stops at 0, so an item that is not found counts as the
    // first. With `itemStartNum` at 15, place 17 gives the slot name the number 17 + 1 - 15 = 3.
    // With the book open the number is 18, and the slot chosen is 17 % 15 = 2.
    const List<Ref<ItemBase>>& items = Party().inventoryItems;
    int place = items.Count() - 1;
    while (place > 0 && items[place] != item) --place;
    const bool isBookOpen = Shown().dialogueBook && Shown().dialogueBook->IsActiveInScene();
    dummySlot->name = "ItemInv_Slot-" + std::to_string(place + 1 - (isBookOpen ? 0 : Party().itemStartNum));
    currentlySelectedItem = previouslySelectedItem = isBookOpen ? ItemInvSlot[place % int(inventorySlots)] : dummySlot;
}

// Needs a chosen item. For a stack of 5, a step of 10 ends at 4, or at 5 while shopping.
void Bag::ChangeAmountToImpliment(int amountToChangeBy) {
    const int most = currentItemBase->numberInStack - (Shown().shopping ? 0 : 1);           // who splits a stack leaves one
    amountToImpliment = Clamp(amountToImpliment + amountToChangeBy, 1, most);
    if (splitNumberDisplay) splitNumberDisplay->text = std::to_string(amountToImpliment);
}

// ---- What is worn

void Bag::ResolveMissingOrExtra(Handle<EntityStats> thisES) {
    if (!thisES) return;
    for (int i = thisES->myWornEquipmentIB.Count() - 1; i >= 0; --i) {
        const Ref<ItemBase> item = thisES->myWornEquipmentIB[i];
        if (!item) continue;
        const auto& blocks = item->itemAttributeModifiers;
        if (blocks.IsEmpty()) blocks.Add(New<ItemAttributeModifier>());
        bool hasSetBlock = false;
        // Runs backwards, so that RemoveAt does not shift entries still to be visited. The last
        // block with a set name stays and earlier ones go, whichever set they name: set A, plain,
        // set B becomes plain, set B.
        for (int j = blocks.Count() - 1; j >= 0; --j) {
            if (!blocks[j] || blocks[j]->setName.empty()) continue;
            if (hasSetBlock) blocks.RemoveAt(j);
            hasSetBlock = true;
        }
    }
}
