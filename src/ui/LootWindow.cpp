/*
 * Moves things and gold from a container in the world, a carried chest or the loot of a battle
 * into the bag of the party. TakeItem is the path of a single thing: it mines, adds bonus ore,
 * sets off what hangs on the thing, puts it away and shows what is left. The steps share
 * currentItem and currentItemBase, so their order matters. TakeAllItems sends one thing after
 * another down the same path with takingAll set, which puts off redrawing and closing, and then
 * calls TakeGold. The loot of a battle is painted from combatSlotStartNum on, a page at a time.
 */
#include "ui/Bag.h"
#include "combat/CombatCycler.h"
#include "core/GFLookups.h"
#include "core/GameVariables.h"
#include "core/ParserInventory.h"
#include "core/ParserRecords.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "input/ButtonHighlighter.h"
#include "input/ButtonLists.h"
#include "input/Navigation.h"
#include "input/UIJoystickController.h"
#include "lifecycle/AchievementBase.h"
#include "lifecycle/SettingsController.h"
#include "lifecycle/StatTracker.h"
#include "magic/AbilityDetails.h"
#include "platform/Content.h"
#include "platform/Graphic.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "platform/Sprite.h"
#include "platform/SpriteRenderer.h"
#include "platform/Widgets.h"
#include "presentation/DayNightController.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/ItemBase.h"
#include "rules/ItemHolder.h"
#include "story/Invoker.h"
#include "ui/BattleControls.h"
#include "ui/FoundCard.h"
#include "ui/SystemTimer.h"
#include "rules/Things.h"
#include "ui/UIState.h"
#include "world/SceneController.h"
#include "world/StashBase.h"
#include "world/StashController.h"

static bool InCombat() { return SceneController::sceneController->inCombat; }
using Things::IsBlank;
// Without a tally the achievement is complete at once. With one, the number is stored first,
// because CheckTally is given no argument. An achievement that is not in the list is passed over.
static void CountTowards(const char* achievement, std::optional<int> tally) {
    const Ref<AchievementBase> goal = Parser::GetAchievementBase(Progress().allAchievements, achievement);
    if (!goal) return;
    if (!tally) return goal->CompleteAchievement();
    goal->tallyRecieved = float(*tally);
    goal->CheckTally();
}

// Three cases hang on this. True: the container stands in the world. False with currentStash set:
// it is carried, which the methods below call isCarried. False without currentStash: the loot of a
// battle.
bool Bag::IsFromWorld() const { return currentStash && currentStashC && !currentStashC->dropStash; }
void Bag::HideFound() const {
    for (const Handle<FoundCard>& card : {stashCard, lootCard}) if (card) card->object.SetActive(false);
    if (combatTakeButton) combatTakeButton->interactable = false;
}

bool Bag::HasLostBattle() const { return InCombat() && (Variables().justFled || Variables().allDied); }

// ---- One thing

void Bag::TakeItem() {
    UIState& shown = Shown();
    if (!currentItem || IsBlank(currentItem)) return;
    // This stands before any count is raised, so a second press on the same thing neither mines
    // nor adds to the statistics again.
    if (currentStash ? !stashItems.Contains(currentItem) : currentItem->Parent() != combatItemsHolder) return;      // the party has it already
    const bool isCarried = currentStash && !IsFromWorld();
    const int slot = worldSlots + currentItem->SiblingIndex();
    // The picture is looked up now because PutAway moves the thing, and its sibling index goes
    // with it. The slots of a carried container come after the first worldSlots: if that were 8,
    // the third thing, index 2, would have slot 10.
    const Handle<Object> picture = isCarried && !takingAll && slot < stashSlots.Count() ? stashSlots[slot]->object.Child(0) : nullptr;
    // The local reference holds the item to the end of the method, whatever the redrawing below
    // does to currentItem and currentItemBase.
    const Ref<ItemBase> item = currentItemBase = currentItem->Get<ItemHolder>()->itemBase;
    if (NeedsOtherPickaxe(*item)) return;
    for (const auto& [ore, material] : {std::pair{"iron_ore_1-1", "Iron"}, {"silver_ore_1-1", "Silver"}, {"corundum_ore_1-1", "Corundum"}})
        if (item->prefabName == ore) item->SetMaterialType(material);

    if (item->needsPickAxe && !InCombat() && IsFromWorld()) MineOre();
    if (IsFromWorld() && currentStashC->m_StashType == StashController::StashType::Ingredient) ++Progress().statTracker->ingredientsPicked;
    // The extra piece must be counted before PutAway, which may lay the thing on another stack and
    // destroy it.
    AddBonusOre();
    SetOff();
    PutAway();
    NoteTaken();
    Sounds().Play(Sounds().treasureSounds, int(item->m_MaterialType));
    // Learn still needs a recipe's object, to find its place in the bag. For other things the
    // handle is emptied here, so PopulateCombatInventory finds nothing to highlight.
    if (item->m_ItemType != ItemBase::ItemType::Recipe) currentItem = {};
    if (isCarried) HideCard();
    for (const Handle<Object>& thing : {itemStatsDisplay, markForSaleButton}) Show(thing, false);
    for (const Handle<Object>& mark : {itemHighlighter, shown.availabilityHighlighter}) if (mark) mark->Destroy();
    HideFound();
    if (!takingAll) shown.CheckForQuestCompletion();
    ShowEmptySlot();
    if (shown.stashIsOpen && currentStashC) currentStashC->CheckChestInventory();
    LeaveLoot();
    // Bag and carried container are drawn anew from the lists that PutAway has just brought into
    // step. While everything is being taken this is left out, as TakeAllItems closes the container
    // at the end.
    if (isCarried && !takingAll) {
        currentStashC->stashBase->itemsTaken.Clear();
        PopulateSharedInventory();
        OpenStash(currentStashC->stashBase, currentStash, currentStashC->itemsInContainer);
    }
    if (item->m_ItemType == ItemBase::ItemType::Recipe) Learn();
    if (InCombat() && !isCarried && !takingAll) PopulateCombatInventory(false);
    if (item->bookOrNote) Variables().checkForBooksAndNotes = true;
    if (IsFromWorld() && !takingAll) {
        ShowStacks();
        CloseIfEmpty();
    }
    // The frame goes back to the slot the thing was taken from. It has to wait until OpenStash has
    // drawn the container again.
    if (picture) {
        SetUpInventoryButtons();
        ButtonHighlighter& frame = *Tracker::ST->buttonHighlighter;
        frame.myTarget = picture;
        frame.AdaptToObjectSize(picture, true);
    }
    if (item->unique && !Progress().uniquesObtained.Contains(item->identifiedName)) Progress().uniquesObtained.Add(item->identifiedName);
    if (currentStash && currentStashC) AllowSaleIfEmpty(*currentStashC);
}

// ---- Out of the rock

// The leader's own pickaxe finds as many gems as he does. One that is only carried does its part.
void Bag::MineOre() {
    const Ref<ItemBase> pickaxe = Variables().CheckForPickAxeMaterial("", true);
    if (pickaxe) {
        const EntityStats& leader = *Party().allCharacterStats[0];
        // With findGems 3, a wielded pickaxe leaves luck at 3, or makes it 6 while the ore boost
        // of Varur runs. One that is merely carried adds its first modifier: with modFindGems 2
        // that gives 5, and the boost does not count.
        float luck = leader.findGems;
        if (leader.myWornEquipmentIB[EntityStats::Place::Weapon] != pickaxe) luck += pickaxe->itemAttributeModifiers.IsEmpty() ? 0 : pickaxe->itemAttributeModifiers[0]->modFindGems;
        else if (Party().partyMembers[0]->name == "Varur" && Tracker::ST->abilityDetails->oreBoostTimer > 0) luck *= 2;
        FindGem(luck);
    }
    Sounds().Play(Cues::thingIsTaken, 0.5f);
    if (currentStashC->m_StashType == StashController::StashType::Ore) ++Progress().statTracker->oreMined;       // ore in a chest was mined by somebody else
    // The longer of the two axes decides, not the straight line. At 3 across and 1 down the
    // distance is 3, which counts as out of reach if rangeToReach is 2.
    const Vec3 away = Tracker::ST->player->Position() - currentStashC->roundedPos;
    if (std::max(std::abs(away.x), std::abs(away.y)) > currentStashC->rangeToReach) CountTowards("ACH_MINE_WITH_TELEKENESIS", {});
}

void Bag::FindGem(float luck) {
    const std::string name = Variables().RollForGem(luck);
    if (name.empty()) return;
    const Handle<Object> found = Content::Template("Prefabs/Items/Gem/" + name)->Copy(Vec3{});
    found->SetActive(false);
    ShowFound(found->Get<SpriteRenderer>()->sprite);
    StatTracker& deeds = *Progress().statTracker;
    ++deeds.gemsMined;
    // Each name is kept once, so the count given to the achievement is the number of different
    // gems, while gemsMined counts every find.
    if (!deeds.oresGotten.Contains(name)) deeds.oresGotten.Add(name);
    CountTowards("ACH_MINE_ALL_GEMS", deeds.oresGotten.Count());
    const Ref<ItemBase> gem = found->Get<ItemHolder>()->itemBase;
    // If a stack in the bag takes the gem, the copy has done its work and goes. Otherwise the copy
    // itself becomes the thing in the bag.
    if (CheckForFreeStackMatch(*gem, found)) found->Destroy();
    else SendItemToSharedInventory(FindBlankSlotInSharedInv(Party().inventoryHolder), found, gem);
}

void Bag::AddBonusOre() {
    if (!currentStashC || currentStashC->m_StashType != StashController::StashType::Ore) return;
    if (Party().partyMembers[0]->name != "Varur" || Tracker::ST->abilityDetails->oreBoostTimer <= 0) return;
    ++currentItemBase->numberInStack;
    if (!popUpGem) return;
    // MineOre may have shown a gem at the same spot just before, so this sign is raised above it:
    // by 64 if all three factors are 1, by 128 if canvasScale is 2. Without popUpGem the ore is
    // still added, but no sign is shown.
    const float above = 64 * Shown().canvasScale * Tracker::ST->settingsController->dpiValue * Shown().windowAdjustment;
    ShowFound(Content::Template("Prefabs/Items/Ingredient/" + currentItemBase->prefabName)->Get<SpriteRenderer>()->sprite, above);
}

void Bag::ShowFound(const Ref<Sprite>& picture, float above) const {
    if (!popUpGem) return;
    const Handle<Object> sign = popUpGem->Copy(popUpGem->Position() + Vec3{0, above}, Shown().mainCanvas);
    sign->SetSiblingIndex(0);
    sign->Child(0)->Get<Image>()->sprite = picture;
    sign->SetActive(true);
    Sounds().Play(Cues::questIsDone);
}

// ---- What taking it sets off

void Bag::SetOff() {
    ItemBase& item = *currentItemBase;
    const Tracker& all = **Tracker::ST;
    if (!item.invokeString.empty()) {
        // The function's name has to be in place before the copy is switched on. The copy serves
        // this one call and is removed again.
        const Handle<Object> action = all.invoker->object.Copy(Vec3{});
        action->Get<Invoker>()->functionToInvoke = item.invokeString;
        action->SetActive(true);
        action->Destroy();
    }
    // Zero means that there is nothing to call, so the first child of universalInvoker cannot be
    // reached from an item.
    if (item.invokeChild != 0) {
        const Handle<Object> action = all.universalInvoker->Child(item.invokeChild);
        action->Get<Invoker>()->invokeDelay = 0.25f;
        action->SetActive(true);
        action->SetParent(all.universalInvoker->Parent());
        action->SetActive(false);
        action->SetParent(all.universalInvoker);
    }
    if (item.activateTriggersOnTake) for (int i = 0; i < item.activateTriggersOnTake.Count(); ++i) {
        // The name is taken out of the item as it is read, so the same item sets its trigger off
        // once, even if it is put back and taken again.
        const std::string trigger = std::exchange(item.activateTriggersOnTake[i], "");
        if (!trigger.empty()) SceneController::sceneController->builtUpTriggers.Add(GF::GetTriggerByName(trigger));
    }
    if (item.boolsOnTake) for (const std::string& flag : item.boolsOnTake) SetNumber(Progress(), flag, 1);
}

// What grows back begins anew.
static void GrowAgain(StashController& container) {
    StashBase& contents = *container.stashBase;
    const DayNightController& clock = Clock();
    // A full container starts its growth over whether or not it regenerates. One that already
    // lacks something does so only if it regenerates, and then keeps the clock times noted when it
    // was full.
    const bool wasFull = contents.myItems.Count() == container.maxItems;
    if (!wasFull && !(contents.regenerate && (contents.empty || contents.myItems.Count() < container.maxItems))) return;
    contents.growthTimer = contents.growthTimerRealtime = 0;
    if (!wasFull || contents.hoursToRegrowRealtime == 0) return;
    contents.lastRecordedPlayTime = float(clock.playTime);
    contents.lastRecordedGlobalTime = clock.WorldTime();
    // Hours become seconds: 2 hours give 7200. With 0 hours the method has already returned, and
    // neither clock times nor countdown are touched.
    contents.countdownTimer = contents.hoursToRegrowRealtime * 3600;
    if (container.myTimer) container.myTimer->originalDateTime = contents.lastRecordedPlayTime;
}

// ---- Into the bag

void Bag::PutAway() {
    UIState& shown = Shown();
    // Holder and place are noted first, because the thing has another parent once it is put away.
    const Handle<Object> item = currentItem, holder = item->Parent();
    const int place = item->SiblingIndex();
    const bool isCarried = currentStash && !IsFromWorld();
    if (CheckForFreeStackMatch(*currentItemBase, item)) {
        item->SetParent(Tracker::ST->object);
        if (isCarried) ReplaceItemWithBlank(item, holder, place, true);
        else item->Destroy();
        // A blank takes the old place, so the rest of the loot keeps its indices. The slots are
        // painted by index, and TakeAllItems counts up by index.
        if (InCombat() && !shown.IsShown(shown.inventoryUIElements)) InsertBlankSlot(combatItemsHolder)->SetSiblingIndex(place);
    } else {
        const Handle<Object> freePlace = FindBlankSlotInSharedInv(Party().inventoryHolder);
        SendItemToSharedInventory(freePlace, item, currentItemBase);
        if (IsFromWorld()) freePlace->Destroy();
        if (currentItemBase->chest) if (const Handle<StashController> chest = item->Get<StashController>()) chest->CreateDropStash(!shown.shopping);
    }
    // Counted after the stones are put away, so that those just taken are included.
    if (currentItemBase->prefabName == "moonstones_1-1") Progress().moonstoneCount = Parser::GetItemNumberInGroupInvAndChests("Moonstones");
    if (!isCarried) return;
    // Whatever stands at the old place now is written into both lists under the same index.
    // Children, itemsInContainer and myItems must agree place by place.
    const Handle<Object> left = currentStashC->itemContainer->Child(place);
    currentStashC->itemsInContainer[place] = left;
    currentStashC->stashBase->myItems[place] = left->Get<ItemHolder>()->itemBase;
}

// Nodes and chests remember what they gave.
void Bag::NoteTaken() const {
    if (!IsFromWorld() || !Shown().stashIsOpen) return;
    StashBase& contents = *currentStashC->stashBase;
    const ItemBase& item = *currentItemBase;
    contents.itemsTaken.Add(NameOf(item.m_ItemType) + "/" + item.prefabName + "/" + NameOf(item.m_MaterialType));
    // The place is emptied but not removed, so the things behind it keep their numbers.
    // TakeAllItems sets itemStatsNumber for each thing for this reason.
    if (itemStatsNumber < currentStashC->itemsInContainer.Count()) currentStashC->itemsInContainer[itemStatsNumber] = Handle<Object>();
    GrowAgain(*currentStashC);
}

void Bag::Learn() {
    Variables().AddRecipe(*currentItemBase);
    if (!currentItem) return;                                   // it lies on a stack of others
    // PutAway has already moved the recipe, so its sibling index is now its place in the bag. A
    // blank goes there and the bag keeps its length.
    ReplaceItemWithBlank(currentItem, Party().inventoryHolder, currentItem->SiblingIndex(), true);
    currentItem = {};
}

// ---- What is left

void Bag::ShowEmptySlot() {
    UIState& shown = Shown();
    // The number is read from the name of the selected slot. From "Slot-3" comes 3: a container in
    // the world clears slot 2, as its slots count from 0, while the loot of a battle uses element
    // 3 itself. A name without a number only loses the selection.
    const std::string name = currentlySelectedItem ? currentlySelectedItem->name : "";
    const std::optional<int> number = name.find('-') == name.npos ? std::nullopt : ReadWhole(std::string_view(name).substr(name.find('-') + 1));
    if (!currentlySelectedItem) { if (!takingAll) ClearSlot(itemStatsNumber); }
    else if (!number) currentlySelectedItem = {};
    else if (!InCombat() || shown.IsShown(shown.inventoryUIElements)) { if (IsFromWorld()) ClearSlot(*number - 1); }
    else if (*number < shown.combatResolutionUIElements.Count()) ClearCombatSlot(*shown.combatResolutionUIElements[*number]);
}

// Nobody leaves something behind that exists only once.
void Bag::LeaveLoot() const {
    UIState& shown = Shown();
    if (!shown.IsShown(shown.combatResolutionUIElements)) return;
    // This is the battle's own list, not a copy. The thing just taken leaves it before the search,
    // so that taking the last unique thing frees the button.
    const List<Ref<ItemBase>>& left = shown.combatCycler->combatStash->myItems;
    left.Remove(currentItemBase);
    bool hasUnique = false;
    for (const Ref<ItemBase>& item : left) hasUnique |= item->unique;
    if (combatContinue) combatContinue->interactable = !hasUnique;
}

// A chest can only be sold empty.
void Bag::AllowSaleIfEmpty(const StashController& carried) {
    const Handle<ItemHolder> chest = carried.object.Get<ItemHolder>();
    if (!chest) return;
    // Blanks count as nothing, and so does a list without entries. If something does lie inside, a
    // mark for sale set earlier is withdrawn as well.
    bool isEmpty = true;
    for (const Ref<ItemBase>& item : carried.stashBase->myItems) isEmpty &= Things::IsBlank(*item);
    chest->itemBase->canBeSold = isEmpty;
    if (!isEmpty) chest->itemBase->markedForSale = false;
}

// ---- Everything

void Bag::TakeGold() {
    UIState& shown = Shown();
    if (HasLostBattle()) return;
    if (currentStash && currentStashC) stash = currentStashC->stashBase;
    if (!stash) return;
    // The purse is set to 0 as it is read, so a second call adds nothing and makes no sound.
    const int gold = std::exchange(stash->goldCoins, 0);
    Party().goldCoins += gold;
    if (gold > 0) Sounds().Play(Cues::coinsFall);
    const int display = currentStash && !IsFromWorld() ? 10 : 4;
    if (display < shown.stashInventoryElements.Count()) Show(shown.stashInventoryElements[display], false);
    if (shown.combatResolutionToggle && stashGoldText) stashGoldText->text = "0";
    if (currentStashC) currentStashC->CheckChestInventory();
    if (shown.partyGoldBox) shown.partyGoldBox->text = NumberText(Party().goldCoins);
    if (!takingAll) CloseIfEmpty();
}

void Bag::TakeAllItems() {
    UIState& shown = Shown();
    if (HasLostBattle()) return;
    // Set after the return for a lost battle, so the flag cannot stay behind when nothing is
    // taken.
    takingAll = true;
    const bool isCarried = currentStash && !IsFromWorld();
    // TakeItem works on the shared fields, so they are filled as if the player had chosen the
    // thing. Without a selected slot and with takingAll set, ShowEmptySlot clears nothing;
    // DrawSlots does that later for a container in the world.
    const auto take = [&](const Handle<Object>& thing) {
        currentlySelectedItem = {};
        currentItem = thing;
        currentItemBase = thing ? thing->Get<ItemHolder>()->itemBase : nullptr;
        TakeItem();
    };
    if (!currentStash) {
        for (int i = 0; i < combatItemsHolder->ChildCount(); ++i) take(combatItemsHolder->Child(i));
        PopulateCombatInventory(true);
        if (combatResolutionTextBox) Show(combatResolutionTextBox->Parent()->Parent()->Parent(), true);
    } else {
        for (int i = stashItems.Count() - 1; i >= 0; --i) {
            if (!stashItems[i]) continue;
            itemStatsNumber = i;
            take(stashItems[i]);
        }
    }
    if (!shown.combatResolutionToggle && currentStashC) stash = currentStashC->stashBase;
    TakeGold();
    if (IsFromWorld()) DrawSlots();
    if (shown.stashInventoryElements.Count() > 4) Show(shown.stashInventoryElements[4], false);
    for (const Handle<Object>& thing : {itemStatsDisplay, markForSaleButton}) Show(thing, false);
    if (isCarried) CloseStash();
    takingAll = false;
    // TakeItem leaves this check out while takingAll is set, so it is made up here, once for all
    // things.
    shown.CheckForQuestCompletion();
    if (InCombat() && !shown.InBattle().IsLootLeft()) Tracker::ST->uiJoystickController->SetNewHighlightTarget(combatContinue->object);
    CloseIfEmpty();
}

void Bag::CollectItems() {
    ItemBase& chosen = *currentItemBase;
    const List<Ref<ItemBase>>& items = Party().inventoryItems;
    // A chosen stack of 5 with room for 20 takes in others of 4 and 3 and ends at 12. A stack that
    // is full from the start takes nothing.
    for (int i = 0; i < items.Count() && chosen.numberInStack < chosen.stackMax; ++i) {
        const Ref<ItemBase> other = items[i];
        if (other == currentItemBase || other->prefabName != chosen.prefabName || other->m_MaterialType != chosen.m_MaterialType) continue;
        if (other->itemAttributeModifiers.Count() != chosen.itemAttributeModifiers.Count() || !CheckForStacking(chosen, *other)) continue;
        chosen.numberInStack += other->numberInStack;
        // The list of items and the children of the bag share their indices. A blank in the
        // emptied place keeps them in step while the loop goes on.
        ReplaceItemWithBlank(Party().inventoryHolder->Child(i), Party().inventoryHolder, i, true);
    }
    Show(collectItemsButton, false);
    PopulateSharedInventory();
    FillItemBoxes();
}

// ---- What a battle has brought

void Bag::PaintThing(Object& slot, const Object& thing) const {
    const ItemBase& item = *thing.Get<ItemHolder>()->itemBase;
    slot.Get<Image>()->sprite = Things::PictureOf(thing);
    slot.SetLocalScale(Vec3{1, 1, 1} * item.imageScale);
    const Object& frame = *slot.Parent();
    frame.Get<Image>()->sprite = MaterialFrame(item);
    const Ref<Sprite> quality = QualityMark(item);
    frame.Child(1)->SetActive(bool(quality));
    if (quality) frame.Child(1)->Get<Image>()->sprite = quality;
}

void Bag::PopulateCombatInventory(bool clearOut) {
    if (clearOut) {
        for (const Handle<Button>& arrow : {combatDownTab, combatUpTab}) if (arrow) arrow->object.SetActive(false);
        return ClearCombatSlots();
    }
    const int things = combatItemsHolder->ChildCount();
    // From start 4 with four slots, things 4 to 7 are painted. Slots beyond the last thing are
    // left as they are, so whoever turns the page must clear them first.
    for (int k = 0; k < combatInventorySlots.Count() && combatSlotStartNum + k < things; ++k) {
        const Handle<Object> thing = combatItemsHolder->Child(combatSlotStartNum + k);
        PaintThing(*combatInventorySlots[k], *thing);
        if (thing == currentItem) PlaceItemHighlighter(combatInventorySlots[k]);
    }
    // Blanks do not count, so an arrow never leads to a page of empty places. An empty range gives
    // false: with 3 things and start 0, the search for the lower arrow would run from 4 to 3.
    const auto isLeft = [&](int from, int to) {
        while (from < to && IsBlank(combatItemsHolder->Child(from))) ++from;
        return from < to;
    };
    constexpr int row = 4;
    if (combatDownTab) combatDownTab->object.SetActive(isLeft(combatSlotStartNum + row, things));
    if (combatUpTab) combatUpTab->object.SetActive(isLeft(0, combatSlotStartNum));
}

void Bag::IncreaseCombatStartNum(int increaseBy) {
    // A negative step goes back. The start is not held within the loot here, so the caller must
    // give a step that stays inside it.
    ClearCombatSlots();
    combatSlotStartNum += increaseBy;
    // The old mark goes before the painting, which sets a new one if the chosen thing is on this
    // page.
    if (itemHighlighter) itemHighlighter->Destroy();
    PopulateCombatInventory(false);
    if (!combatSlotFillStart) FetchInventoryItemStats();
}

void Bag::ClearCombatSlot(Object& picture) const {
    picture.Get<Image>()->sprite = blankSlot;
    // PaintThing scales the picture to its item, so the scale has to be set back for the blank.
    picture.SetLocalScale({1, 1, 1});
    const Object& frame = *picture.Parent();
    frame.Get<Image>()->sprite = itemMaterialFrames[int(ItemBase::MaterialType::Blank)];
    frame.Child(1)->SetActive(false);
}

void Bag::ClearCombatSlots() const { for (const Handle<Object>& picture : combatInventorySlots) ClearCombatSlot(*picture); }

void Bag::SetUpCombatEndButtons() {
    Navigation::Offer(Tracker::ST->buttonLists->combatEndButtons.Copy(), {});        // it begins where windows do
    currentlyClickedItem = {};
}
