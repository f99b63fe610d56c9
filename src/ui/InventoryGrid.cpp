/*
 * Builds the slots of the two inventory grids, decides which page each one shows, and offers their
 * buttons to keys and pads. Both grids look at the same list of items; each has its own first
 * place, kept in the party, and a Grid refers to that number, so writing to its start turns the
 * party's page. Changes of size or page end in PopulateSharedInventory, which fills the slots.
 * Building destroys the old slots, so what is chosen has to be found as a place in the list
 * beforehand and as a slot again afterwards.
 */
#include "ui/Bag.h"
#include "core/GFLookups.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "input/ButtonHighlighter.h"
#include "input/ButtonLists.h"
#include "input/Navigation.h"
#include "input/UIJoystickController.h"
#include "lifecycle/Database.h"
#include "platform/Graphic.h"
#include "platform/Interface.h"
#include "platform/Label.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "presentation/SoundController.h"
#include "presentation/SoundNames.h"
#include "rules/ItemBase.h"
#include "rules/Things.h"
#include "ui/UIState.h"
#include "world/StashController.h"

static void Click(const Cue& sound) { if (!Saved().nowLoading) Sounds().Play(sound, 0.5f); }

Bag::Grid Bag::First() { return {ItemInvSlot, Party().itemStartNum, pageDisplayBox, false}; }
Bag::Grid Bag::Second() { return {DupItemInvSlot, Party().dupItemStartNum, dupPageDisplayBox, true}; }

// ---- Slots

void Bag::PopulateSlots(int column, int row) {
    Log::Line("Populating Slots");
    // For five columns and a width of 270: 270 / 5 / 36 * 0.5 = 0.75. The template is scaled
    // before Build, because the frames are copied from it.
    const float scale = column == 3 ? 1 : allInventorySlots->Width() / float(column) / 36 * 0.5f;
    slotTemplate->SetLocalScale({scale, scale, 1});
    Log::Line("Sclae: ", scale);
    Build(*allInventorySlots, ItemInvSlot, column, row);
    Build(*dupInventorySlots, DupItemInvSlot, column, row);
}

// The list is emptied and filled in place, so ItemInvSlot or DupItemInvSlot itself then holds the
// new slots.
void Bag::Build(const Element& area, const List<Handle<Object>>& slots, int columns, int rows) {
    for (const Handle<Object>& old : area.object.Children()) old->DestroyNow();
    slots.Clear();
    const float start = slotTemplateRect->anchoredPosition.x;
    // The step from column to column: a width of 300 with 3 columns gives 100 * 1.05 = 105. A
    // single column counts as two here, which halves the step.
    const float right = area.Width() / float(columns == 1 ? 2 : columns) * 1.05f;
    const float down = allInventorySlots->Height() / float(rows == 1 ? 2 : rows) * 1.025f;
    for (int row = 0; row < rows; ++row)
        for (int column = 0; column < columns; ++column) {
            const Handle<Object> frame = slotTemplate->Copy(area.object);
            Element::Of(*frame)->anchoredPosition = {start + float(column) * right, start - float(row) * down};
            frame->SetActive(true);
            slots.Add(frame->Child(0));
            // Named after it is added, so numbers start at 1 and run row by row. Both grids use
            // the same names, so a name alone does not tell which grid a slot is in.
            slots.Last()->name = "ItemInvSlot-" + std::to_string(slots.Count());
        }
}

// The chosen slot may stand for a thing on another page. While two grids stand side by side, there is no card, and each keeps its page.
int Bag::ChosenPlace() const {
    const bool isOfBag = !duplicateOpen && currentlySelectedItem && Things::Holds(currentlySelectedItem->name, "ItemInv");
    // The order of the holder's children is that of inventoryItems, so the sibling index is the
    // place in the list. -1 means that nothing in the bag is chosen.
    return isOfBag && currentItem && currentItem->Parent() == Party().inventoryHolder ? currentItem->SiblingIndex() : -1;
}

void Bag::ToggleSlotSizes() {
    UIState& shown = Shown();
    Log::Line("Toggling Slot Sizes");
    // Has to come before PopulateSlots, which destroys the slot that currentlySelectedItem refers
    // to.
    const int chosen = ChosenPlace();
    const bool isChosen = chosen >= 0;
    Log::Line("Current Int: ", chosen);

    const bool grows = inventorySlots == 15;
    // The size is also kept in the progress. advanceBy and inventorySlots must stay equal, since
    // paging uses both.
    Progress()._inventoryExpandSize = advanceBy = grows ? 40 : 15;
    inventorySlots = float(advanceBy);
    if (!shown.statsLineUp.IsEmpty()) shown.statsLineUp.Last()->Child(0)->Get<Image>()->sprite = expandButtons[grows ? 1 : 0];
    if (grows) PopulateSlots(5, 8);
    else PopulateSlots(3, 5);
    Click(grows ? Cues::placesGrow : Cues::placesShrink);
    if (isChosen) Party().itemStartNum = chosen;                // it stays on show
    for (const Grid& grid : {First(), Second()}) {
        // Rounds down to the start of a page. With place 52 chosen, pages of 40 start at 52 / 40 *
        // 40 = 40, pages of 15 at 45.
        grid.start = grid.start / advanceBy * advanceBy;
        WritePages(grid);
    }
    // The old slot is gone; the same thing now lies in another. Place 52 is at index 12 of a page
    // of 40, or index 7 of a page of 15.
    if (isChosen) currentlySelectedItem = ItemInvSlot[chosen % advanceBy];

    if (!Saved().nowLoading) PopulateSharedInventory();
    if (!shown.brewing) SetUpInventoryButtons();
    FocusOnTab(0);
}

// ---- Pages

void Bag::WritePages(const Grid& grid) const {
    const int count = Party().inventoryItems.Count();
    if (grid.pages) grid.pages->text = std::to_string(grid.start / advanceBy + 1) + " / " + std::to_string(count / advanceBy);
}

// start is the party's own number, so it must be set before the page is drawn. The highlighter
// goes first; drawing places a new one if the chosen thing is on the new page.
void Bag::TurnPage(int& start, int to) {
    start = to;
    if (itemHighlighter) itemHighlighter->Destroy();
    PopulateSharedInventory();
    if (const Handle<UIJoystickController> pad = Tracker::ST->uiJoystickController) pad->CheckDragPrep();
}

// Stops at both ends: with 120 items and pages of 40, one page on from 80 stays at 80. With fewer
// items than a page the result is negative, and Paint lifts it to 0.
static int Onwards(int start, int by, int page) { return std::min(std::max(start + by * page, 0), Party().inventoryItems.Count() - page); }
void Bag::ChangeInventoryRange(int changeBy) { TurnPage(Party().itemStartNum, Onwards(Party().itemStartNum, changeBy, advanceBy)); }
void Bag::ChangeDupInventoryRange(int changeBy) { TurnPage(Party().dupItemStartNum, Onwards(Party().dupItemStartNum, changeBy, advanceBy)); }

// Where the last thing lies
int Bag::LastPage() const {
    const List<Ref<ItemBase>>& items = Party().inventoryItems;
    const int page = int(inventorySlots);
    if (items.Count() <= page) return items.Count() - advanceBy;
    int last = items.Count() - 1;
    while (last >= 0 && items[last]->prefabName.starts_with("blank_")) --last;
    // Blank places at the end are skipped: if the last thing is at 47, pages of 15 give 47 / 15 *
    // 15 = 45. If all places are blank, the last place counts.
    return (last < 0 ? items.Count() - 1 : last) / page * page;
}

void Bag::ChangeInventoryRangeMax(int changeBy) { TurnPage(Party().itemStartNum, changeBy == 0 ? 0 : LastPage()); }
void Bag::ChangeDupInventoryRangeMax(int changeBy) { TurnPage(Party().dupItemStartNum, changeBy == 0 ? 0 : LastPage()); }

// Climbs from what is under the pointer to see whether it belongs to the second grid. If so, the
// grid itself is handed on, as its name holds the "Dup" that its slots lack.
void Bag::OnScroll(PointerEvent& event) {
    const Handle<Object> second = dupInventorySlots ? dupInventorySlots->object.Parent() : nullptr;
    Handle<Object> at = event.under;
    while (at && at != second) at = at->Parent();
    SetWhichSideScroll(at ? dupInventorySlots->object : *event.under);
}

// Exactly one of the three flags is set; "Dup" is looked for first, and what fits neither test is
// the right side.
void Bag::SetWhichSideScroll(Handle<Object> thisName) {
    leftSideScroll = thisName->name.find("Dup") != std::string::npos;
    shopScroll = !leftSideScroll && thisName->name.ends_with('(');
    rightSideScroll = !leftSideScroll && !shopScroll;
}

// ---- The second grid. It takes the place of the hero's numbers.

void Bag::DuplicateSlots() {
    if (duplicateOpen) {
        RemoveDuplicateSlots();
    } else {
        // Set before drawing and before the buttons are gathered, as both include the second grid
        // only while this is true.
        duplicateOpen = true;
        Show(dupInventorySlots->object.Parent(), true);
        for (const Handle<Object>& panel : {itemStatsDisplay, markForSaleButton, charStatsDisplay, charResistDisplay}) Show(panel, false);
        if (!Shown().statsLineUp.IsEmpty()) Shown().statsLineUp.Last()->Child(1)->Get<Image>()->sprite = expandButtons[3];
        Click(Cues::placesGrow);
        PopulateSharedInventory();
        Log::Line("Setting up Inventory Slots from Add Duplicates");
        SetUpInventoryButtons();
    }
    FocusOnTab(1);
}

void Bag::RemoveDuplicateSlots() {
    UIState& shown = Shown();
    // Once allDied is set, the second grid still closes, but neither the numbers nor the page are
    // drawn again.
    const bool isAnyoneAlive = !Variables().allDied;
    duplicateOpen = false;
    Show(dupInventorySlots->object.Parent(), false);
    Show(charStatsDisplay, true);
    if (shown.characterStats && isAnyoneAlive) FillStatBoxes();
    if (!shown.statsLineUp.IsEmpty()) shown.statsLineUp.Last()->Child(1)->Get<Image>()->sprite = expandButtons[2];
    Click(Cues::placesShrink);
    if (isAnyoneAlive) PopulateSharedInventory();
    Log::Line("Setting up Inventory Slots from Removing Duplicates");
    SetUpInventoryButtons();
}

// ---- Keys and pads

void Bag::FocusOnTab(int button) {
    UIState& shown = Shown();
    const Handle<ButtonHighlighter> frame = Tracker::ST->buttonHighlighter;
    if (!shown.inventoryToggle || !shown.displayInventory || !frame || shown.statsLineUp.IsEmpty()) return;
    frame->myTarget = shown.statsLineUp.Last()->Child(button);
    frame->AdaptToObjectSize(frame->myTarget, true);
}

void Bag::SetUpInventoryButtons() {
    UIState& shown = Shown();
    Log::Line("GETTING Inventory BUTTONS");
    const Handle<ButtonLists> lists = Tracker::ST->buttonLists;
    if (!(shown.inventoryToggle || shown.shopping || shown.brewing) || !lists) return;
    const Handle<Object> sellMenu = Tracker::ST->sellMenu;
    const bool isSelling = sellMenu && sellMenu->IsActiveInScene();

    List<Handle<Object>> buttons(newList);
    if (isSelling) {
        // While the sell menu is open, its buttons are the only ones offered.
        buttons = lists->shopSellButtons.Copy();
    } else {
        // The first button added gets the focus below, so the slots of the first grid come before
        // all others.
        if (allInventorySlots) buttons.AddAll(lists->GetListFromGeneratedList(allInventorySlots->object, true, 0, 0));
        if (duplicateOpen) buttons.AddAll(lists->GetListFromGeneratedList(dupInventorySlots->object, true, 0, 0));
        if (shown.shopping) buttons.AddAll(lists->shopInventoryButtons);
        const bool isChestOpen = shown.stashIsOpen && currentStashC && currentStashC->dropStash;
        buttons.AddAll(isChestOpen ? lists->inventoryWChestButtons : lists->inventoryButtons);
        buttons.AddAll(GF::AddValidPlayerButtons());
    }
    Log::Line(buttons.Count());
    if (!buttons.IsEmpty()) Navigation::Offer(buttons, buttons[0]);
    currentlyClickedItem = nullptr;
}
