/*
 * Moves things and gold from the open container into the party's possession. TakeItem works on the
 * choice held in currentItem and itemStatsNumber: it records the taking, runs NoteTaking, then
 * hands the thing to PutIntoBag and restarts regrowth. TakeAllItems sets that choice for one slot
 * after another and calls TakeItem for each, with takingAll holding back the closing until the
 * end. Triggers and the check for books are only noted here; Bag::CloseStash acts on them.
 */
#include "core/GFLookups.h"
#include "core/GameVariables.h"
#include "core/ParserInventory.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "lifecycle/StatTracker.h"
#include "platform/Interface.h"
#include "platform/Label.h"
#include "platform/NotBuilt.h"
#include "platform/Unicode.h"
#include "presentation/DayNightController.h"
#include "presentation/SoundController.h"
#include "rules/ItemBase.h"
#include "rules/ItemGeneration.h"
#include "rules/ItemHolder.h"
#include "ui/SystemTimer.h"
#include "ui/UIController.h"
#include "world/SceneController.h"
#include "world/StashBase.h"
#include "world/StashController.h"

// How things come from a container into the party's bag.

static VariableBase& Progress() { return *Tracker::ST->gameVariables->myVariables; }

// What an item sets off when it is taken. Each trigger fires once, after the container was closed.
void ContainerWindow::NoteTaking(const ItemBase& item) {
    if (!item.invokeString.empty() || item.invokeChild != 0) notBuilt("Invoker::TakeItem");
    if (item.activateTriggersOnTake) for (int i = 0; i < item.activateTriggersOnTake.Count(); ++i) {
        const std::string trigger = std::exchange(item.activateTriggersOnTake[i], {});
        if (!trigger.empty()) sceneController->builtUpTriggers.Add(GF::GetTriggerByName(trigger));
    }
    // Names for which FieldOf finds no flag are passed over.
    if (item.boolsOnTake) for (const std::string& name : item.boolsOnTake) if (bool* flag = FieldOf<bool>(Progress(), name)) *flag = true;
    if (item.bookOrNote) Tracker::ST->gameVariables->checkForBooksAndNotes = true;
    if (item.unique && !Progress().uniquesObtained.Contains(item.identifiedName)) Progress().uniquesObtained.Add(item.identifiedName);
}

void ContainerWindow::PutIntoBag(const Handle<Object>& thing, const Ref<ItemBase>& item) {
    // When the thing joins a stack its own object is no longer needed. Otherwise it takes over a
    // blank place, and the blank is destroyed.
    if (CheckForFreeStackMatch(*item, thing)) {
        thing->Destroy();
        return;
    }
    const Handle<Object> freePlace = FindBlankSlotInSharedInv(Tracker::ST->partyController->inventoryHolder);
    SendItemToSharedInventory(freePlace, thing, item);
    freePlace->Destroy();
    if (item->chest) thing->Get<StashController>()->CreateDropStash(!shopping);
    if (item->m_ItemType != ItemBase::ItemType::Recipe) return;
    Tracker::ST->gameVariables->AddRecipe(*item);
    // A recipe is kept as knowledge, so a blank takes its place in the bag.
    ReplaceItemWithBlank(thing, Tracker::ST->partyController->inventoryHolder, thing->SiblingIndex(), true);
}

// What grows back begins anew.
static void RestartGrowth(StashController& container) {
    StashBase& record = *container.stashBase;
    const DayNightController& clock = *Tracker::ST->dayNightController;
    const bool wasFull = record.myItems.Count() == container.maxItems;
    // A container that was not full goes on only if it regenerates and has room, and then merely
    // has its growth timers set to zero. One that was full also gets a new countdown, unless
    // hoursToRegrowRealtime is 0.
    if (!wasFull && !(record.regenerate && (record.empty || record.myItems.Count() < container.maxItems))) return;
    record.growthTimer = record.growthTimerRealtime = 0;
    if (!wasFull || record.hoursToRegrowRealtime == 0) return;
    record.lastRecordedPlayTime = float(clock.playTime);
    record.lastRecordedGlobalTime = clock.WorldTime();
    // Hours become seconds: 2 hours give 7200.
    record.countdownTimer = record.hoursToRegrowRealtime * 3600;
    if (container.myTimer) container.myTimer->originalDateTime = record.lastRecordedPlayTime;
}

void ContainerWindow::TakeItem() {
    if (!currentItem || currentItem->name == "blank_item" || !currentStashC || !stashIsOpen) return;
    const Handle<Object> thing = currentItem;
    const Ref<ItemBase> item = currentItemBase = thing->Get<ItemHolder>()->itemBase;
    StashController& container = *currentStashC;
    StashBase& record = *container.stashBase;
    // Such ore gets its metal from the prefab name, as Iron from "iron_ore_1-1". This comes before
    // the material is written to itemsTaken and picks the sound.
    for (const char* metal : {"Iron", "Silver", "Corundum"}) if (item->prefabName == Unicode::ToLower(metal) + "_ore_1-1") item->SetMaterialType(metal);
    StatTracker& deeds = *Progress().statTracker;
    if (item->needsPickAxe) {
        GF::CheckForGemChange(0);
        Tracker::ST->soundController->Play(Tracker::ST->soundController->hitSounds, 7, 0.5f);
        ++deeds.oreMined;
    }
    deeds.ingredientsPicked += container.m_StashType == StashController::StashType::Ingredient;
    record.itemsTaken.Add(NameOf(item->m_ItemType) + "/" + item->prefabName + "/" + NameOf(item->m_MaterialType));
    NoteTaking(*item);
    // Read before PutIntoBag, which may destroy the thing.
    const int material = int(item->m_MaterialType);
    // The slot is emptied, not removed, so the numbers of the others still hold while TakeAllItems
    // goes on.
    container.itemsInContainer[itemStatsNumber] = {};
    PutIntoBag(thing, item);
    RestartGrowth(container);
    Tracker::ST->soundController->Play(Tracker::ST->soundController->treasureSounds, material);

    currentItem = {};
    Show(itemStatsDisplay, false);
    ShowPart(Take, false);
    if (itemHighlighter) itemHighlighter->Destroy();
    ClearSlot(itemStatsNumber);
    container.CheckChestInventory();
    // Closing here would make TakeItem return at once for all that is left.
    if (takingAll) return;
    ShowStacks();
    CloseIfEmpty();
}

void ContainerWindow::CloseIfEmpty() {
    if (stashIsOpen && currentStashC->stashBase->empty && currentStashC->stashBase->open && !sceneController->inCombat) CloseStash();
}

void ContainerWindow::TakeGold() {
    if (!stashIsOpen) return;
    PartyController& party = *Tracker::ST->partyController;
    // The coins are set to 0 as they are read, so a second call adds nothing.
    const int gold = std::exchange(currentStashC->stashBase->goldCoins, 0);
    party.goldCoins += gold;
    if (gold >= 1) Tracker::ST->soundController->Play(Tracker::ST->soundController->treasureSounds, 6);
    ShowPart(Gold, false);
    if (partyGoldBox) partyGoldBox->text = std::to_string(party.goldCoins);
    currentStashC->CheckChestInventory();
    if (!takingAll) CloseIfEmpty();
}

void ContainerWindow::TakeAllItems() {
    if (!stashIsOpen) return;
    takingAll = true;
    const bool canMine = Tracker::ST->gameVariables->CheckForPickAxe();
    for (int i = stashItems.Count() - 1; i >= 0; --i) {
        // Ore is left behind when canMine is false; the rest is still taken.
        if (!stashItems[i] || (stashItems[i]->Get<ItemHolder>()->itemBase->needsPickAxe && !canMine)) continue;
        itemStatsNumber = i;
        currentItem = stashItems[i];
        TakeItem();
    }
    // Still under takingAll, so TakeGold leaves the closing to the end.
    TakeGold();
    takingAll = false;
    Progress().moonstoneCount = Parser::GetItemNumberInGroupInvAndChests("Moonstones");
    ShowStacks();
    CloseIfEmpty();
}
