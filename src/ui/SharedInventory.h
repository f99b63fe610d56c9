#pragma once
#include "platform/Component.h"

class EntityStats;
class ItemBase;

// Lists of items have no gaps: a free place is held by the empty item, "blank_item". Things move by changing places with it, so
// that nothing else moves.
class SharedInventory : public virtual Component {
    DESCRIBED(SharedInventory)
    Handle<Object> FindBlankSlotInSharedInv(Handle<Object> whereToLook);        // the party's inventory grows if it is full; others give none
    int FindBlankSlotInSharedInvNum();

    // The two change places. Gives the place that `replacingItem` had; the list it came from is the caller's to change.
    int SendItemToSharedInventory(Handle<Object> replacedObject, Handle<Object> replacingItem, const Ref<ItemBase>& thisItem);

    // Gives the empty item, or, unless it was destroyed, the item that now is one too many in the holder.
    Handle<Object> ReplaceItemWithBlank(Handle<Object> itemToReplace, Handle<Object> itemHolder, int itemIndex, bool shouldIDestroy);
    Handle<Object> InsertBlankSlot(Handle<Object> whereToInsert);               // as its last child; lists are the caller's

    bool CheckForStacking(const ItemBase& thisItem1, const ItemBase& thisItem2) const;
    bool CheckForFreeStackMatch(ItemBase& thisItem, Handle<Object> thisItemObj);        // true: all of it now lies on another stack

    void SelectNumberInStack(const Ref<ItemBase>&) {}
    void ResolveMissingOrExtra(Handle<EntityStats> thisES);                     // gives worn items a block of bonuses, and at most one of a set
};
