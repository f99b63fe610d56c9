/*
 * Opens a chest that is carried in the bag and moves things between it and the party's inventory.
 * OpenDropStash offers the lock and trap tools first, and opens at once only when no lock and no
 * known trap stands in the way. A move rests on the pair itemToSwap1 and itemToSwap2 in UIState:
 * PutIntoChest fills it, and SendItemToDropChest exchanges the two ends, brings the chest's lists
 * into line and has OpenStash draw the chest again.
 */
#include "ui/Bag.h"
#include "core/Services.h"
#include "exploration/PartyController.h"
#include "platform/Label.h"
#include "platform/Widgets.h"
#include "presentation/SoundNames.h"
#include "rules/Things.h"
#include "ui/ItemCardText.h"
#include "ui/UIState.h"
#include "world/DisarmController.h"
#include "world/StashBase.h"
#include "world/StashController.h"

using namespace Things;

// A trap that nobody has noticed goes off as the lid is lifted.
void Bag::OpenDropStash() {
    UIState& shown = Shown();
    const Handle<StashController> chest = currentItem ? currentItem->Get<StashController>() : nullptr;
    if (!chest || !shown.disarmController) return;
    if (shown.stashIsOpen && currentStashC != chest) {
        // CloseStash clears currentItem when it lies in the chest being closed, so the choice is
        // kept here and put back.
        const Handle<Object> chosen = currentItem;
        CloseStash();
        currentItem = chosen;
    }
    StashBase& record = *chest->stashBase;
    DisarmController& tools = *shown.disarmController->Get<DisarmController>();
    tools.disarmingCharacter = shown.characterStats;
    if (record.trapped && !record.trapSeen && tools.NoticesTrap(record.trapDifficulty)) {
        record.trapSeen = true;
        Sounds().Play(Cues::trapIsSeen, 0.5f);
    }
    // False for an unseen trap, so an unlocked chest with one goes straight on to Open.
    const bool isTrapKnown = record.trapped && record.trapSeen;
    if (record.locked || record.trapped) {
        tools.ResetControllers();
        tools.stashController = chest;
        tools.trapController = chest->trapController;
        tools.SetButtonStatesUI();
    }
    if (tools.uiPickLockButton) tools.uiPickLockButton->object.SetActive(record.locked);
    if (tools.uiDisarmButton) tools.uiDisarmButton->object.SetActive(isTrapKnown);
    if (!record.locked && !isTrapKnown) chest->Open();
}

// ---- What lies in it

void Bag::DrawChest() {
    if (chestTitle) chestTitle->text = ItemCardText::Of(*currentStash, *Shown().characterStats, false).Name();
    // The slots before worldSlots belong to containers in the world; slot worldSlots + 2 shows
    // stashItems[2].
    for (int i = worldSlots; i < stashSlots.Count(); ++i) {
        const int place = i - worldSlots;
        const Object& frame = stashSlots[i]->object;
        stashSlots[i]->object.SetActive(place < stashItems.Count());
        if (place >= stashItems.Count()) continue;
        const ItemBase& item = *RecordOf(stashItems[place]);
        PaintThing(*frame.Child(0), *stashItems[place]);
        stashSlots[i]->sprite = FrameOf(item);
        frame.Child("Count")->Get<TextGraphic>()->text = item.numberInStack > 1 ? std::to_string(item.numberInStack) : "";
    }
}

// Only a thing directly under inventoryHolder qualifies. The caller must have a chest open, since
// currentStashC is read here.
bool Bag::MayPutIn() const {
    return currentItem && !IsBlank(currentItem) && currentItem->Parent() == Party().inventoryHolder && RecordOf(currentItem)->m_ItemType != ItemBase::ItemType::Chest
        && FreePlace(*currentStashC->itemContainer) >= 0;
}

void Bag::PutIntoChest() {
    UIState& shown = Shown();
    if (!shown.stashIsOpen || IsFromWorld() || !MayPutIn()) return;
    shown.itemToSwap1 = currentlySelectedItem;
    // A free place has a picture too, so putting in is a swap of two slots; place 3 is slot
    // worldSlots + 3.
    shown.itemToSwap2 = stashSlots[worldSlots + FreePlace(*currentStashC->itemContainer)]->object.Child(0);
    rememberItemInvNum = currentItem->SiblingIndex();
    const Handle<Object> slot = shown.itemToSwap1;
    PerformSwap();
    FocusOn(putInButton->Get<Button>(), slot->Get<Button>());          // where the next thing is near
}

// Chests hold no chests.
void Bag::SendItemToDropChest() {
    UIState& shown = Shown();
    const MoveEnd from = EndAt(shown.itemToSwap1, true), to = shown.itemToSwap2 ? EndAt(shown.itemToSwap2, false) : MoveEnd();
    const auto isChest = [](const MoveEnd& end) { return end.item->m_ItemType == ItemBase::ItemType::Chest; };
    if (!from.thing || !to.thing || from.thing == to.thing || from.isWorn || to.isWorn || isChest(from) || isChest(to)) return;
    Exchange(from, to);
    StashController& chest = *currentStashC;
    // After the exchange the parent tells which end now lies in the chest, whichever way things
    // went. Its sibling index is its place in both lists: child 4 belongs at itemsInContainer[4]
    // and myItems[4].
    for (const MoveEnd* end : {&from, &to}) {
        if (end->thing->Parent() != chest.itemContainer) continue;
        chest.itemsInContainer[end->thing->SiblingIndex()] = end->thing;
        chest.stashBase->myItems[end->thing->SiblingIndex()] = end->item;
    }
    AllowSaleIfEmpty(chest);
    chest.RegisterItems();
    PlayItemSound(*from.item);
    PopulateSharedInventory();
    OpenStash(chest.stashBase, chest.object, chest.itemsInContainer);
    currentlySelectedItem = previouslySelectedItem = shown.itemToSwap2;
    PlaceItemHighlighter(shown.itemToSwap2);
    FillItemBoxes();
    shown.CheckForQuestCompletion();
}
