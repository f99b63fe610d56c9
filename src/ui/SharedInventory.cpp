#include "ui/SharedInventory.h"
#include "core/GameVariables.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "presentation/DayNightController.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "ui/UIController.h"
#include "world/StashBase.h"
#include "world/StashController.h"

DESCRIBE(SharedInventory);

static PartyController& Party() { return *Tracker::ST->partyController; }
static constexpr const char* blankName = "blank_item";

static int FreePlace(const Object& holder, const Handle<Object>& neverThis) {
    for (int i = 0; i < holder.ChildCount(); ++i) if (const Handle<Object> child = holder.Child(i); child->name == blankName && child != neverThis) return i;
    return -1;
}

Handle<Object> SharedInventory::FindBlankSlotInSharedInv(Handle<Object> whereToLook) {
    const int place = FreePlace(*whereToLook, static_cast<UIController&>(*this).emptySlot);
    if (place >= 0) {
        Log::Line("Blank Slot found at Slot: ", place);
        return whereToLook->Child(place);
    }
    if (whereToLook != Party().inventoryHolder) return {};
    const int firstNew = whereToLook->ChildCount();
    Tracker::ST->gameVariables->CheckInventoryMax();
    Log::Line("Had to make more space");
    return whereToLook->Child(firstNew);
}

int SharedInventory::FindBlankSlotInSharedInvNum() {
    Log::Line("Finding Blank Slot, Num");
    const int place = FreePlace(*Party().inventoryHolder, static_cast<UIController&>(*this).emptySlot);
    if (place < 0) return -Party().itemStartNum;
    Log::Line("Index Num", place);
    return place;
}

int SharedInventory::SendItemToSharedInventory(Handle<Object> replacedObject, Handle<Object> replacingItem, const Ref<ItemBase>& thisItem) {
    UIController& shown = static_cast<UIController&>(*this);
    PartyController& party = Party();
    Log::Line("Sending ", thisItem->prefabName, " to Shared Inventory");
    const Handle<Object> destination = replacedObject->Parent();
    Handle<Object> source = replacingItem->Parent();
    if (!source) {
        source = shown.combatItemsHolder;
        Log::Line("REPLACING SOURCE: ", source->name);
    }
    const int place = replacedObject->SiblingIndex(), formerPlace = replacingItem->SiblingIndex();
    replacedObject->SetParent(source);
    replacedObject->SetSiblingIndex(formerPlace);
    replacingItem->SetParent(destination);
    replacingItem->SetSiblingIndex(place);

    if (destination == party.inventoryHolder) {
        if (thisItem->chest) party.inventoryItemsSB[place] = replacingItem->Get<StashController>()->stashBase;
        party.inventoryItems[place] = thisItem;
    }
    if (shown.currentStashC && shown.currentStashC->stashBase->dropStash)
        party.inventoryItemsSB[shown.currentStashC->object.SiblingIndex()] = shown.currentStashC->stashBase;
    Tracker::ST->gameVariables->CheckInventoryMax();
    if (thisItem->gatherGlobalTime == 0) thisItem->gatherGlobalTime = Tracker::ST->dayNightController->WorldTime();
    return formerPlace;
}

// ---- The empty item

static Handle<Object> NewBlank(const UIController& shown) {
    const Handle<Object> blank = shown.blankItem->Copy();
    blank->name = blankName;
    blank->SetActive(false);
    return blank;
}

Handle<Object> SharedInventory::ReplaceItemWithBlank(Handle<Object> itemToReplace, Handle<Object> itemHolder, int itemIndex, bool shouldIDestroy) {
    Log::Line("Replacing ", itemToReplace->name, " with Blank");
    itemToReplace->SetSiblingIndex(itemToReplace->Parent()->ChildCount());
    const Handle<Object> blank = NewBlank(static_cast<UIController&>(*this));
    blank->SetParent(itemHolder);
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
        if (stash && stash->stashBase->dropStash) {
            Log::Line("This was a drop stassh");
            stash->stashBase->myItems[itemIndex] = record;
            stash->itemsInContainer[itemIndex] = blank;
        }
    }
    if (!shouldIDestroy) return itemToReplace;
    Log::Line("DESTROYED!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!: ", itemToReplace->name);
    itemToReplace->SetParent({});
    itemToReplace->Destroy();
    return blank;
}

Handle<Object> SharedInventory::InsertBlankSlot(Handle<Object> whereToInsert) {
    const Handle<Object> blank = NewBlank(static_cast<UIController&>(*this));
    blank->SetParent(whereToInsert);
    return blank;
}

// ---- Stacks

bool SharedInventory::CheckForStacking(const ItemBase& thisItem1, const ItemBase& thisItem2) const {
    const auto& blocks1 = thisItem1.itemAttributeModifiers;
    const auto& blocks2 = thisItem2.itemAttributeModifiers;
    if (std::min(thisItem1.stackMax, thisItem2.stackMax) < 2 || thisItem1.prefabName != thisItem2.prefabName ||
        thisItem1.m_MaterialType != thisItem2.m_MaterialType || blocks1.Count() != blocks2.Count() || thisItem1.hasBeenModified || thisItem2.hasBeenModified)
        return false;
    for (int i = 0; i < blocks1.Count(); ++i) if (!blocks1[i]->CompareToThis(*blocks2[i])) return false;
    Log::Line("Items have the same name");
    return thisItem1.numberInStack + thisItem2.numberInStack <= std::min(thisItem1.stackMax, thisItem2.stackMax);
}

bool SharedInventory::CheckForFreeStackMatch(ItemBase& thisItem, Handle<Object>) {
    if (thisItem.numberInStack >= thisItem.stackMax) return false;
    for (const Ref<ItemBase>& other : Party().inventoryItems)
        if (CheckForStacking(*other, thisItem)) {
            Log::Line("Stacking ", thisItem.prefabName, " with another item");
            other->numberInStack += std::exchange(thisItem.numberInStack, 0);
            return true;
        }
    return false;
}

void SharedInventory::ResolveMissingOrExtra(Handle<EntityStats> thisES) {
    if (!thisES) return;
    for (int i = thisES->myWornEquipmentIB.Count() - 1; i >= 0; --i) {
        const Ref<ItemBase> item = thisES->myWornEquipmentIB[i];
        if (!item) continue;
        const auto& blocks = item->itemAttributeModifiers;
        if (blocks.IsEmpty()) blocks.Add(New<ItemAttributeModifier>());
        bool hasSetBlock = false;
        for (int j = blocks.Count() - 1; j >= 0; --j) {
            if (!blocks[j] || blocks[j]->setName.empty()) continue;
            if (hasSetBlock) blocks.RemoveAt(j);
            hasSetBlock = true;
        }
    }
}
