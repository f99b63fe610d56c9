/*
 * Fills a chest from its item's data and brings a saved one back. CreateDropStash draws item
 * texts, empties the record, runs Created and Start over it, and then copies recordedItems into
 * the lists that last. ReawakenDropStash later rebuilds the contents from dropChestGenericItems,
 * one of those copies.
 */
#include "world/StashController.h"
#include "platform/Random.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "world/SceneController.h"
#include "world/StashBase.h"
#include "world/TrapController.h"
#include <algorithm>

static int Level() { return SceneController::sceneController->sceneLevel; }

void StashController::Clear() {
    for (const Handle<Object>& thing : itemContainer->Children()) thing->DestroyNow();
    itemsInContainer.Clear();
}

void StashController::CreateDropStash(bool fillChest) {
    const ItemBase& chest = *Get<ItemHolder>()->itemBase;
    // The upper bound is exclusive: with a holdAmount of 8 it draws 1 to 8 finds, and blanks fill
    // the other places.
    const int finds = fillChest ? Random::Whole(1, chest.holdAmount + 1) : 0;
    Clear();
    genericItems = newList;
    for (int i = 0; i < finds; ++i) genericItems.Add(chest.attributeList[Random::Whole(0, chest.attributeList.Count())] + "/" + std::to_string(Level()));
    while (genericItems.Count() < chest.holdAmount) genericItems.Add("Blank/blank_item/Default");

    StashBase& record = *stashBase;
    // Emptied before Created and Start run, so that nothing of an earlier filling is left in these
    // lists.
    for (List<std::string>* list : {&record.recordedItems, &record.randomItems, &record.itemsTaken, &record.originalItemNames, &record.dropChestGenericItems}) *list = newList;
    record.myItems = newList;
    Created();
    Start();

    // From now on its texts are what it holds.
    genericItems = record.recordedItems.Copy();
    // Separate copies, so that a change to one list leaves the others alone.
    originalItemNames = record.recordedItems.Copy();
    record.originalItemNames = record.recordedItems.Copy();
    record.dropChestGenericItems = record.recordedItems.Copy();
    maxItems = chest.holdAmount;
    if (!fillChest) return;
    DetermineLock();
    DetermineTrap();
}

void StashController::ReawakenDropStash() {
    StashBase& record = *stashBase;
    Clear();
    genericItems = record.dropChestGenericItems ? record.dropChestGenericItems.Copy() : newList;
    // Nothing is made anew: it comes back as it lay there.
    const List<bool> wereFresh(newList);
    // Notes each flag while turning it off; the loop after GenerateItems restores them by index,
    // so the order of myItems must hold.
    for (const Ref<ItemBase>& item : record.myItems) wereFresh.Add(std::exchange(item->generateFromScratch, false));
    GenerateItems(stashBase);
    for (int i = 0; i < wereFresh.Count(); ++i) record.myItems[i]->generateFromScratch = wereFresh[i];
    record.itemsTaken = newList;
    maxItems = Get<ItemHolder>()->itemBase->holdAmount;
    if (trapController) trapController->difficulty = record.trapDifficulty;
}

// The deeper the place, the more of them are guarded.
static bool IsGuarded() { return Random::Whole(0, 20) >= 19 - Level(); }
// At level 4 this gives 11 to 17.
static int Difficulty() { return Level() + 10 + Random::Whole(-3, 4); }

// IsGuarded holds with a chance of (level + 1) in 20: at level 4 a draw of 15 to 19 passes. Lock
// and trap draw separately.
void StashController::DetermineLock() {
    if (!trapController || !IsGuarded()) return;
    stashBase->locked = true;
    stashBase->lockDifficulty = lockDifficulty = Difficulty();
}

void StashController::DetermineTrap() {
    if (!trapController) return;
    if (IsGuarded()) {
        stashBase->trapped = true;
        stashBase->trapDifficulty = trapController->difficulty = Difficulty();
    }
    // Also runs for a chest that was not trapped.
    trapController->RandomizeTrap();
}
