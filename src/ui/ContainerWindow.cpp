/*
 * Shows an open container, either one in the world or a chest carried in the bag, and ends the
 * visit again. OpenStash makes it the current one, springs its trap and draws the slots;
 * FetchStashItemStats then chooses a slot and sets the buttons for it. CloseStash tidies the
 * container's lists, leaves the window, and only then runs the triggers gathered in
 * builtUpTriggers. IsFromWorld decides which set of window parts and slots is meant. The methods
 * share currentStashC and stashItems, so both must be set before anything is drawn.
 */
#include "ui/Bag.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PlayerController.h"
#include "input/ButtonLists.h"
#include "input/InteractionJoystick.h"
#include "input/Navigation.h"
#include "lifecycle/Database.h"
#include "platform/Label.h"
#include "platform/NumberText.h"
#include "platform/Random.h"
#include "platform/Widgets.h"
#include "lifecycle/AchievementController.h"
#include "presentation/SoundController.h"
#include "presentation/SoundNames.h"
#include "rules/ItemBase.h"
#include "story/TriggerController.h"
#include "text/LocalizationHelper.h"
#include "ui/FoundCard.h"
#include "rules/Things.h"
#include "ui/UIState.h"
#include "world/SceneController.h"
#include "world/StashBase.h"
#include "world/StashController.h"
#include "world/TrapController.h"

using namespace Things;

static bool IsGrowth(const ItemBase& item) { return item.m_MaterialType == ItemBase::MaterialType::Mineral || item.m_MaterialType == ItemBase::MaterialType::Plant; }

// stashInventoryElements holds the parts for world containers first, partsOfWindow of them, then
// those for a carried chest. Showing one set hides the other; false hides both.
void Bag::ShowWindow(bool isShown) const {
    for (int i = 0; i < Shown().stashInventoryElements.Count(); ++i) Show(Shown().stashInventoryElements[i], isShown && (i < partsOfWindow) == IsFromWorld());
}

Handle<Object> Bag::PartOfWindow(Part part) const {
    const int place = part + (IsFromWorld() ? 0 : partsOfWindow);
    return place < Shown().stashInventoryElements.Count() ? Shown().stashInventoryElements[place] : nullptr;
}

// ---- Open and closed

// A chest out of the bag stands beside it, and is drawn again after every change.
void Bag::OpenStash(const Ref<StashBase>& thisStash, Handle<Object> stash, const List<Handle<Object>>& itemsInContainer) {
    UIState& shown = Shown();
    const bool isCarried = thisStash->dropStash, isDrawnAgain = shown.stashIsOpen && currentStash == stash;
    // A container in the world is refused while a stash or menu is open; a carried chest is let
    // through, also to be redrawn.
    if ((!isCarried && (shown.stashIsOpen || shown.aMenuIsOpen())) || shown.stashInventoryElements.IsEmpty()) return;
    thisStash->hasBeenOpened = thisStash->open = shown.stashIsOpen = true;
    currentStash = stash;
    currentStashC = stash->Get<StashController>();
    if (!isCarried) LeaveField();
    // Putting something in draws the chest again, which must not set the trap off a second time.
    if (!isDrawnAgain) SpringTrap();
    if (!shown.stashIsOpen) return;                               // nobody is left to look into it
    shown.SetWorldSpeed();

    stashItems = itemsInContainer;
    ShowWindow(true);
    for (const Part part : {Take, Mine}) Show(PartOfWindow(part), false);
    Show(putInButton, false);
    PartOfWindow(TakeAll)->Get<Button>()->interactable = true;
    if (const Handle<Object> gold = PartOfWindow(Gold)) {
        gold->SetActive(thisStash->goldCoins >= 1);
        gold->Child(0)->Get<TextGraphic>()->text = std::to_string(thisStash->goldCoins);
    }
    shown.SetTutorialState(false);
    DrawSlots();
    if (isCarried) return;
    // What one can do with it is told at once; also that one lacks the pickaxe for it.
    bool isRock = !stashItems.IsEmpty() && stashItems[0];
    // Empty slots pass, and one thing that can be taken makes this false. With no things, or
    // nothing in the first slot, it is false from the start.
    for (const Handle<Object>& thing : stashItems) isRock = isRock && (!thing || NeedsOtherPickaxe(*RecordOf(thing)));
    if (isRock || (thisStash->myItems.Count() == 1 && IsGrowth(*thisStash->myItems[0]))) {
        // FetchStashItemStats with an empty name goes by the selection, so the slot is selected
        // first.
        Interface::Select(stashSlots[0]->object.Child(0));
        FetchStashItemStats("");
    }
    SetStashButtons();
}

// ReturnToField undoes the joystick, the floating menu flag and the button lineup, and CloseStash
// the controller assist, so a change here needs its counterpart there.
void Bag::LeaveField() {
    UIState& shown = Shown();
    Leader().upClickDamper = 2;
    shown.ToggleJoystick(false);
    shown.aFloatingMenuIsOpen = true;
    shown.ToggleButtonLineup();
    currentStashC->CheckForControllerAssist(true);
}

void Bag::SpringTrap() const {
    const Handle<TrapController> trap = currentStashC->trapController;
    StashBase& record = *currentStashC->stashBase;
    // A carried chest whose trapped flag is off stays quiet; for one in the world only the trap's
    // own disabled state counts.
    if (!trap || trap->disabled || (record.dropStash && !record.trapped)) return;
    trap->GoOff();
    record.trapped = !trap->disabled;
}

bool Bag::CloseStash() {
    UIState& shown = Shown();
    if (!shown.stashIsOpen || !currentStashC) return false;
    StashController& container = *currentStashC;
    StashBase& record = *container.stashBase;
    // Both are read before the window is hidden and currentStash is cleared. isBusy means the
    // inventory is on show, so closing goes back to it and not to the field.
    const bool isBusy = shown.IsShown(shown.inventoryUIElements), isCarried = !IsFromWorld();
    if (shown.interactionJoystick) shown.interactionJoystick->interactionJoystickInUse = false;
    ShowWindow(false);
    if (!record.stayOpen) record.open = false;

    SoundController& sounds = Sounds();
    const List<Ref<Clip>>& lid = container.closeSound;
    if (!lid.IsEmpty() && !record.stayOpen && !record.empty) sounds.Play(lid, Random::Whole(0, lid.Count()), 0.5f);
    // Taken things left gaps, which go from both lists at the same index. Going backwards keeps
    // the indices still to come valid: of four entries with gaps at 1 and 3, entry 3 goes, then 1,
    // and two remain. A carried chest keeps its gaps, because there the index is the place.
    for (int i = container.itemsInContainer.Count() - 1; i >= 0 && !isCarried; --i) {
        if (container.itemsInContainer[i]) continue;
        container.itemsInContainer.RemoveAt(i);
        if (i < record.myItems.Count()) record.myItems.RemoveAt(i);
    }
    for (const Handle<Object>& mark : {itemHighlighter, shown.availabilityHighlighter}) if (mark) mark->Destroy();
    if (invStashItemNumberHolder) invStashItemNumberHolder->DestroyChildren();
    HideFound();
    sounds.Play(Cues::windowCloses, 0.5f);
    if (record.myItems.IsEmpty()) Variables().tutorialObject = container.itemContainer;
    shown.stashIsOpen = false;
    shown.SetWorldSpeed();
    currentStash = {};
    // A new list, because the old one is the container's own and must keep its things.
    stashItems = newList;
    container.CheckChestInventory();
    container.CheckForControllerAssist(false);
    if (currentItem && currentItem->Parent() == container.itemContainer) {
        currentItem = {};
        HideCard();
    }
    if (isBusy) PopulateSharedInventory();
    else ReturnToField();

    // The triggers run from a copy, so that anything they add to builtUpTriggers does not disturb
    // this loop and waits for the next closing.
    const List<Handle<TriggerController>> waiting = shown.sceneController->builtUpTriggers.Copy();
    shown.sceneController->builtUpTriggers.Clear();
    for (const Handle<TriggerController>& trigger : waiting) if (trigger) trigger->TriggerInitiate();
    Leader().upClickDamper = 2;
    shown.SetTutorialState(true);
    const bool hasTakenBook = std::exchange(Variables().checkForBooksAndNotes, false);
    if (hasTakenBook) Tracker::ST->achievementController->TestAchivement("ACH_GATHER_ALL_BOOKS_NOTES");
    // True when triggers were waiting, even if their objects are gone by now.
    return !waiting.IsEmpty();
}

void Bag::ReturnToField() {
    UIState& shown = Shown();
    const bool isInBattle = shown.sceneController->inCombat;
    if (!isInBattle) shown.ToggleJoystick(Progress().joystickUse);
    for (const Handle<Object>& part : {itemStatsDisplay, markForSaleButton, shown.splitSetupGroup}) Show(part, false);
    shown.aFloatingMenuIsOpen = false;
    shown.ToggleButtonLineup();
    if (!isInBattle && !shown.shopping) Saved().ResetHighlightButtons();
}

void Bag::SetStashButtons() {
    if (Shown().IsShown(Shown().inventoryUIElements)) return;
    const List<Handle<Object>>& buttons = Tracker::ST->buttonLists->stashButtons;
    Navigation::Offer(buttons, buttons.IsEmpty() ? Handle<Object>() : buttons[0]);
    currentlyClickedItem = {};
}

// ---- What lies there

// They come in pairs, so that the window has no ragged end.
static int SlotsFor(int things) { return things < 2 ? 1 : (things + 1) / 2 * 2; }

void Bag::DrawSlots() {
    if (!IsFromWorld()) return DrawChest();
    // 3 things give (3 + 1) / 2 * 2 = 4 slots, none or one gives 1, and worldSlots is the limit.
    const int count = std::min(SlotsFor(stashItems.Count()), worldSlots);
    for (int i = 0; i < std::min(stashSlots.Count(), worldSlots); ++i) {
        stashSlots[i]->object.SetActive(i < count);
        if (i >= count) continue;
        // An empty container still has its first slot framed, with nullItem in it. With 3 things
        // the fourth slot is active, but its frame and picture are off.
        const bool isMeant = i < std::max(stashItems.Count(), 1);               // the last of a pair may have nothing to frame
        stashSlots[i]->SetEnabled(isMeant);
        stashSlots[i]->object.Child(0)->SetActive(isMeant);
        // Removes the frame, picture and scale of the last drawing. DrawSlot relies on it, since
        // it leaves a gap untouched and sets no frame for food and ingredients.
        ClearSlot(i);
        if (i < stashItems.Count()) DrawSlot(*stashSlots[i], stashItems[i]);
        else stashSlots[i]->object.Child(0)->Get<Image>()->sprite = nullItem;
    }
    ShowStacks();
}

void Bag::ClearSlot(int slot) const {
    if (slot < 0 || slot >= stashSlots.Count()) return;
    Image& frame = *stashSlots[slot];
    frame.sprite = itemMaterialFrames.IsEmpty() ? frame.sprite : itemMaterialFrames[0];
    const Handle<Object> picture = frame.object.Child(0);
    picture->Get<Image>()->sprite = blankSlot;
    picture->SetLocalScale({1, 1, 1});
}

void Bag::DrawSlot(Image& slot, const Handle<Object>& thing) const {
    if (!thing) return;
    const ItemBase& item = *RecordOf(thing);
    const Handle<Object> picture = slot.object.Child(0);
    picture->Get<Button>()->interactable = true;
    picture->Get<Image>()->sprite = PictureOf(*thing);
    picture->SetLocalScale({item.imageScale, item.imageScale, 1});
    const bool isPlain = item.m_ItemType == ItemBase::ItemType::Ingredient || item.m_ItemType == ItemBase::ItemType::Food;
    if (!isPlain && !itemMaterialFrames.IsEmpty()) slot.sprite = FrameOf(item);
}

void Bag::ShowStacks() {
    if (!invStashItemNumberHolder || !itemDisplayBox) return;
    for (const Handle<Object>& old : invStashItemNumberHolder->Children()) old->DestroyNow();
    for (int i = 0; i < std::min(stashItems.Count(), worldSlots); ++i) {
        if (!stashItems[i] || RecordOf(stashItems[i])->numberInStack < 2) continue;
        // Written into the text box before the copy is made, so that each copy has its own number.
        itemDisplayTextBox->text = std::to_string(RecordOf(stashItems[i])->numberInStack);
        const Handle<Object> box = itemDisplayBox->Copy(stashSlots[i]->object.Position(), invStashItemNumberHolder);
        box->SetLocalScale({1, 1, 1});
        box->SetActive(true);
    }
}

// Ore stays in the rock until somebody has a pickaxe that is hard enough.
bool Bag::NeedsOtherPickaxe(const ItemBase& item) const {
    // Only ore containers in the world ask for a metal; elsewhere no thing is held back.
    const bool isOre = item.needsPickAxe && IsFromWorld() && currentStashC->m_StashType == StashController::StashType::Ore;
    return isOre && !Variables().CheckForPickAxeMaterial(NameOf(currentStashC->m_MaterialNeeded), false);
}

static std::string AskForPickaxe(StashController::MaterialNeeded metal) {
    const bool isAnyHardEnough = metal == StashController::MaterialNeeded::None;
    if (isAnyHardEnough) return LocalizationHelper::Say("Requires_a_Pickaxe", "Requires a Pickaxe");
    const std::string name = LocalizationHelper::GetItemInfo(NameOf(metal), "ItemInfo_Main");
    return LocalizationHelper::Say("RequiresMaterialPickaxe", "Requires a {0} Pickaxe", {name});
}

void Bag::FetchStashItemStats(const std::string& parseThis) {
    const Handle<Object> selected = Interface::Selected();
    // Names count from 1: "ItemStash-3" is number 3 and lies at stashItems[2]. Something must be
    // selected even when a name is given, as the highlighter is placed on it. A bad number or a
    // gap leaves the earlier choice as it was.
    const std::optional<int> number = selected ? SlotNumber(parseThis.empty() ? selected->name : parseThis) : std::nullopt;
    if (!number || *number < 1 || *number > stashItems.Count() || !stashItems[*number - 1]) return;
    itemStatsNumber = *number - 1;
    currentItem = stashItems[itemStatsNumber];
    currentItemBase = RecordOf(currentItem);
    currentlySelectedItem = selected;
    PlaceItemHighlighter(selected);
    if (!IsFromWorld()) {
        HideCardButtons();
        return FillItemBoxes();
    }
    const bool isOre = currentItemBase->needsPickAxe && currentStashC->m_StashType == StashController::StashType::Ore;
    const bool isStuck = NeedsOtherPickaxe(*currentItemBase);
    if (stashCard) stashCard->Describe(*currentItem, false, isStuck ? AskForPickaxe(currentStashC->m_MaterialNeeded) : "");
    Show(PartOfWindow(Take), !isOre);
    Show(PartOfWindow(Mine), isOre);
    const List<Ref<Sprite>>& pickaxes = Variables().pickOutlines;
    // The metal is the index into pickOutlines; past its end the old outline stays.
    if (const int metal = int(currentStashC->m_MaterialNeeded); pickAxeOutliner && metal < pickaxes.Count()) pickAxeOutliner->sprite = pickaxes[metal];
    // Take needs no such care, being hidden for ore, and only ore can be stuck.
    for (const Part part : {TakeAll, Mine}) PartOfWindow(part)->Get<Button>()->interactable = !isStuck;
}

// In combat an emptied container is left open.
void Bag::CloseIfEmpty() {
    if (Shown().stashIsOpen && currentStashC->stashBase->empty && currentStashC->stashBase->open && !Shown().sceneController->inCombat) CloseStash();
}
