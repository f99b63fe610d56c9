#pragma once
#include "ui/PartyPortraits.h"

// Lists of items have no gaps: a free place is held by the empty item, "blank_item". Things move by changing places with it, so
// that nothing else moves. Nothing here redraws the inventory, but SplitItems.
class SharedInventory : public PartyPortraits {
    DESCRIBED(SharedInventory, PartyPortraits)
    FIELD(Handle<Object>, currentItem);             // chosen, wherever it lies
    FIELD(Ref<ItemBase>, currentItemBase);
    FIELD(Handle<Object>, currentlySelectedItem);   // its slot
    FIELD(Handle<Object>, previouslySelectedItem);
    FIELD(Handle<Object>, dummySlot);               // stands for the slot of an item on another page: its name tells which
    FIELD(float, inventorySlots, 15);               // on a page

    // So many of a stack, or so many days of camping
    FIELD(int, amountToImpliment);
    FIELD(Handle<TextGraphic>, splitNumberDisplay);
    FIELD(Handle<TextGraphic>, selectNumberDisplay);
    FIELD(Handle<TextGraphic>, campDaysNumberDisplay);
    FIELD(Handle<Object>, splitItem);               // taken off a stack last
    FIELD(std::string, lastPriceColor);             // a tag
    Routine priceFlash;

    Handle<Object> FindBlankSlotInSharedInv(Handle<Object> whereToLook);        // the party's inventory grows if it is full; others give none
    int FindBlankSlotInSharedInvNum();                                          // if it is full, less than 1

    // The two change places. Gives the place that `replacingItem` had; the list it came from is the caller's to change.
    int SendItemToSharedInventory(Handle<Object> replacedObject, Handle<Object> replacingItem, const Ref<ItemBase>& thisItem);

    // Gives the empty item, or, unless it was destroyed, the item that now is one too many in the holder.
    Handle<Object> ReplaceItemWithBlank(Handle<Object> itemToReplace, Handle<Object> itemHolder, int itemIndex, bool shouldIDestroy);
    Handle<Object> InsertBlankSlot(Handle<Object> whereToInsert);               // as its last child; lists are the caller's

    // ---- Stacks
    bool CheckForStacking(const ItemBase& thisItem1, const ItemBase& thisItem2) const;
    bool CheckForFreeStackMatch(ItemBase& thisItem, Handle<Object> thisItemObj);        // true: all of it now lies on another stack
    void SplitItems();                                      // the chosen amount moves from the chosen stack to a free place
    void ChangeAmountToImpliment(int amountToChangeBy);     // within what can be bought, sold, camped or split
    void SelectNumberInStack(const Ref<ItemBase>&) {}

    void ResolveMissingOrExtra(Handle<EntityStats> thisES); // gives worn items a block of bonuses, and at most one of a set

private:
    int FreePlace(const Object& holder) const;
    void Select(const Ref<ItemBase>& item);
};
