#pragma once
#include "platform/Component.h"
#include "platform/World.h"
#include <vector>

class Button;
class ButtonTimer;
class Element;
class EntityStats;
class Image;
class ItemBase;
class ShopBase;
class Slider;
class Sprite;
class StashBase;
class StashController;
class TextGraphic;

// What the party carries, what the hero on show wears, and what lies in the open container: moved, used, told of and counted. It
// stands beside the UIController, which opens and closes its panels.
class Bag : public Component {
    DESCRIBED(Bag)
    static constexpr int callOrder = -801;      // its slots stand before any panel opens
    void Start() override;

    // The shared inventory
    NEEDED(Handle<Object>, blankItem);                              // to be copied wherever a place is free
    FIELD(Handle<Object>, emptySlot);                               // never taken for a free place
    NEEDED(Handle<Object>, combatItemsHolder);                      // things on their way from one place to another
    FIELD(List<Handle<Object>>, ItemInvSlot, newList);
    FIELD(int, advanceBy, 15);                                      // places on a page
    FIELD(Handle<class StashController>, currentStashC);            // the open container
    FIELD(Handle<Object>, popUpGem);                                // to be copied: shows what was found

    // The character sheet: pictures of the things worn, and a box for each number. The first child of a box holds the icons of
    // what changes its number; allIconPositions are all these holders.
    NEEDED(List<Handle<class Image>>, bodySlots, newList);
    FIELD(List<Handle<Object>>, allIconPositions, newList);
    FIELD(Handle<TextGraphic>, characterSTRBoxText);                      FIELD(Handle<TextGraphic>, characterAGIBoxText);
    FIELD(Handle<TextGraphic>, characterMNDBoxText);                      FIELD(Handle<TextGraphic>, characterSPIBoxText);
    FIELD(Handle<TextGraphic>, characterRESBoxText);                      FIELD(Handle<TextGraphic>, characterSPDBoxText);
    FIELD(Handle<TextGraphic>, characterHPBoxText);                       FIELD(Handle<TextGraphic>, characterMPBoxText);
    FIELD(Handle<TextGraphic>, characterTotalDefenseBoxText);             FIELD(Handle<TextGraphic>, characterArmorRatingBoxText);
    FIELD(Handle<TextGraphic>, characterWillpowerBoxText);                FIELD(Handle<TextGraphic>, characterReflexBoxText);
    FIELD(Handle<TextGraphic>, characterResistSlashingBoxText);           FIELD(Handle<TextGraphic>, characterResistPiercingBoxText);
    FIELD(Handle<TextGraphic>, characterResistBluntBoxText);              FIELD(Handle<TextGraphic>, characterResistPhysicalBoxText);
    FIELD(Handle<TextGraphic>, characterResistFearBoxText);               FIELD(Handle<TextGraphic>, characterResistMagicBoxText);
    FIELD(Handle<TextGraphic>, characterResistEarthBoxText);              FIELD(Handle<TextGraphic>, characterResistFireBoxText);
    FIELD(Handle<TextGraphic>, characterResistIceBoxText);                FIELD(Handle<TextGraphic>, characterResistShockBoxText);
    FIELD(Handle<TextGraphic>, characterResistAcidBoxText);               FIELD(Handle<TextGraphic>, characterResistPoisonBoxText);
    FIELD(Handle<TextGraphic>, characterToHitBoxText);                    FIELD(Handle<TextGraphic>, characterDodgeBoxText);
    FIELD(Handle<TextGraphic>, characterInitiativeBoxText);               FIELD(Handle<TextGraphic>, characterMovementRateBoxText);

    // ---- SharedInventory.cpp
    // Lists of items have no gaps: a free place is held by the empty item, "blank_item". Things move by changing places with it, so
    // that nothing else moves. Nothing here redraws the inventory, but SplitItems.
    FIELD(Handle<Object>, currentItem);             // chosen, wherever it lies
    FIELD(Ref<ItemBase>, currentItemBase);
    FIELD(Handle<Object>, currentlySelectedItem);   // its slot
    FIELD(Handle<Object>, previouslySelectedItem);
    NEEDED(Handle<Object>, dummySlot);              // stands for the slot of an item on another page: its name tells which
    FIELD(float, inventorySlots, 15);               // on a page

    // So many of a stack
    FIELD(int, amountToImpliment);
    FIELD(Handle<TextGraphic>, splitNumberDisplay);
    FIELD(Handle<Object>, splitItem);               // taken off a stack last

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
    void ChangeAmountToImpliment(int amountToChangeBy);     // within what can be bought, sold or split

    void ResolveMissingOrExtra(Handle<EntityStats> thisES); // gives worn items a block of bonuses, and at most one of a set

    // ---- InventoryGrid.cpp, InventoryPage.cpp
    // The shared inventory as it is seen: one page of it, in 15 or 40 slots. A second grid may stand beside it and show another page,
    // so that things can be dragged from one to the other.
    // 
    // The name of a slot tells what lies in it: "ItemInvSlot-3" is the third of its page. A slot is the first child of a frame, whose
    // other children are the marks on it.
    NEEDED(Handle<Object>, slotTemplate);                           // a frame, to be copied
    NEEDED(Handle<Element>, slotTemplateRect);
    NEEDED(Handle<Element>, allInventorySlots);                     // the grids; the second is named "AllDupSlots"
    NEEDED(Handle<Element>, dupInventorySlots);
    FIELD(List<Handle<Object>>, DupItemInvSlot, newList);
    FIELD(Handle<TextGraphic>, pageDisplayBox);
    FIELD(Handle<TextGraphic>, dupPageDisplayBox);
    FIELD(bool, duplicateOpen);

    // Which list the mouse wheel turns
    FIELD(bool, leftSideScroll);
    FIELD(bool, rightSideScroll);
    FIELD(bool, shopScroll);

    // Numbers over stacks
    FIELD(Handle<Object>, itemNumberHolder);
    NEEDED(Handle<Object>, itemDisplayBox);                         // to be copied
    NEEDED(Handle<TextGraphic>, itemDisplayTextBox);                // in it

    // Frames by material, and marks: unique, honed, fine, exquisite, superior
    FIELD(Ref<Sprite>, blankSlot);
    NEEDED(List<Ref<Sprite>>, itemMaterialFrames, newList);
    FIELD(List<Ref<Sprite>>, itemEnchantedMaterialFrames, newList);
    NEEDED(List<Ref<Sprite>>, uniqueFrames, newList);
    NEEDED(List<Ref<Sprite>>, expandButtons, newList);              // small pages, large ones; one grid, two
    FIELD(List<Handle<class ButtonBlinker>>, itemBlinkers, newList);
    FIELD(Handle<Object>, itemHighlighter);                         // around the chosen slot

    FIELD(Handle<EntityStats>, shopKeeperStats);
    FIELD(Handle<Object>, currentlyClickedItem);
    FIELD(Handle<Object>, itemStatsDisplay);                        // the card of the chosen item
    FIELD(Handle<Object>, markForSaleButton);                       // on that card; its "Mark" shows that the item is meant for the next keeper
    FIELD(Handle<Object>, charStatsDisplay);
    FIELD(Handle<Object>, charResistDisplay);
    FIELD(Handle<TextGraphic>, characterNameBoxText);

    void PopulateSlots(int column, int row);                        // builds both grids
    void ToggleSlotSizes();                                         // 15 or 40 on a page
    void MarkForSale();                                             // ItemCard.cpp: the chosen item, or not any more
    void PutIntoChest();                                            // CarriedChest.cpp: the chosen item, into the one that stands beside the bag
    FIELD(Handle<Object>, putInButton);                             // for that; with fingers and mice it can also be dragged

    void PopulateSharedInventory();                                 // draws the page anew, after every change of what is carried
    Handle<Object> PlaceItemHighlighter(Handle<Object> highlightThis);
    Ref<Sprite> FrameOf(const ItemBase& item) const;                // by its material, and by what is on it
    Ref<Sprite> QualityMark(const ItemBase& item) const;            // none: it is of ordinary make

    // By so many pages; the second two to the first page (0) or the last that holds something
    void ChangeInventoryRange(int changeBy);
    void ChangeDupInventoryRange(int changeBy);
    void ChangeInventoryRangeMax(int changeBy);
    void ChangeDupInventoryRangeMax(int changeBy);
    void SetWhichSideScroll(Handle<Object> thisName);               // by what lies under the pointer
    void OnScroll(PointerEvent& event) override;

    void DuplicateSlots();                                          // opens the second grid, or closes it
    void RemoveDuplicateSlots();
    void SetUpInventoryButtons();                                   // for keys and pads

    // ---- InventorySorting.cpp
    // The buttons that put the shared inventory in order. What is alike keeps its order, free places come last, and the first page shows.
    NEEDED(Handle<Object>, sortingMenu);

    void ToggleSortingMenu();
    void SortByItemType(Handle<Object> thisButton);         // its name tells which kinds come first: "Sort/Weapon/Shield"
    void SortByNewest();
    void SortByValue();
    void SortByUnidentified(Handle<Object> thisButton);
    void SortBySellable(Handle<Object> thisButton);         // to the keeper on show
    void SortByAll();                                       // kind by kind

    // ---- ContainerWindow.cpp
    // Shows what a container holds, and lets the party take it. The world stands still meanwhile.
    // 
    // A slot is a frame; its first child is the picture of the thing, "ItemStash-3" in the third.
    FIELD(Handle<Object>, invStashItemNumberHolder);        // numbers over stacks
    NEEDED(List<Handle<class Image>>, stashSlots, newList);
    FIELD(Ref<Sprite>, nullItem);                           // in a slot that the container does not have
    FIELD(List<Handle<Object>>, stashItems, newList);       // what is on show: the container's own list
    FIELD(Handle<Object>, currentStash);
    FIELD(int, itemStatsNumber);                            // the chosen slot
    FIELD(bool, takingAll);
    FIELD(Handle<class Image>, pickAxeOutliner);            // on the button that mines: which pickaxe the chosen ore asks for
    FIELD(Handle<Object>, systemTimerTemplate);             // over containers that fill up again
    FIELD(Handle<class FoundCard>, stashCard);              // tells of the chosen thing

    void OpenStash(const Ref<StashBase>& thisStash, Handle<Object> stash, const List<Handle<Object>>& itemsInContainer);
    bool CloseStash();                                      // true: what was taken sets something off, which comes before all else
    void SetStashButtons();                                 // for keys and pads

    // ---- CarriedChest.cpp
    // A chest out of the bag opens beside it, in the place of the hero's things. Its slots, "ItemDrop-1" and so on, follow those of the
    // world in stashSlots; so do its parts in stashInventoryElements.
    FIELD(Handle<TextGraphic>, chestTitle);

    void OpenDropStash();                                   // the chosen one, as far as its lock and its trap allow
    void SendItemToDropChest();                             // a thing dragged into it, out of it or within it changes places
    static std::string InsteadOfText(const ItemBase& item);         // of a book that nobody can read yet; empty: of all others
    void FetchStashItemStats(const std::string& parseThis); // ContainerWindow.cpp: chooses what lies in the slot of that name; none given: in the one selected

    // ---- LootWindow.cpp
    // Takes things out of the open container, or out of what a battle has brought. That is shown a page at a time.
    void ShowFound(const Ref<class Sprite>& picture, float above = 0) const;       // a gem, or more of an ore, pops up
    NEEDED(List<Handle<Object>>, combatInventorySlots, newList);    // pictures; the second child of their frame is the mark of quality
    FIELD(Handle<Button>, combatContinue);                          // leaves the battle: not while something unique lies there
    FIELD(Handle<Button>, combatTakeButton);
    FIELD(Handle<class FoundCard>, lootCard);                       // tells of the chosen thing
    FIELD(Handle<Button>, combatDownTab);
    FIELD(Handle<Button>, combatUpTab);
    FIELD(int, combatSlotStartNum);                                 // what lies in the first slot
    FIELD(int, combatSlotFillNum);                                  // free places behind the loot
    FIELD(bool, combatSlotFillStart);                               // the first page, before anything was chosen
    NEEDED(Handle<Object>, combatResolutionTextBox);
    FIELD(Handle<Object>, newLineTextBox);                          // what parts its lines
    NEEDED(Handle<TextGraphic>, stashGoldText);
    FIELD(Handle<Object>, collectItemsButton);
    FIELD(Ref<StashBase>, stash);                                   // whose gold is taken: that of a battle, or the container's

    void TakeItem();                            // the chosen one
    void TakeGold();
    void TakeAllItems();
    void CollectItems();                        // all stacks like the chosen one onto it
    void HideFound() const;                     // nothing is chosen

    void PopulateCombatInventory(bool clearOut);
    void IncreaseCombatStartNum(int increaseBy);
    void ClearCombatSlots() const;
    void SetUpCombatEndButtons();               // for keys and pads

    // ---- EquipmentRules.cpp
    // What the hero on show may wear, in which place, and how two hands are shared between weapon, shield and arrows.
    int PlaceFor(const ItemBase& item) const;               // where the hero on show would wear it; -1: nowhere
    FIELD(Handle<Button>, equipButton);
    FIELD(Handle<Button>, unequipButton);
    FIELD(Handle<Object>, wieldTwoHandedButton);
    FIELD(Handle<TextGraphic>, unifiedInfoBox);             // the text of the card

    bool CheckSlotRequirement(const ItemBase& itemBase, std::string_view invSlotName) const;
    Handle<Object> PlaceAvailabilityHighlighter();          // marks the place for the chosen item and gives its slot; none: it cannot be worn
    void RemoveSetBonuses(const ItemBase& thisItem) const;  // which the other pieces lent it
    void ToggleWeildTowHanded();                            // the weapon worn: with one hand, or with both

    // ---- ItemMoves.cpp
    // Moves things between the shared inventory and the body of the hero on show: by a drag, or by the buttons of the item's card.
    // Two things change places, or like things become one stack. In a battle only the hero whose turn it is has its hands free.
    FIELD(int, rememberItemInvNum);                         // the place of what is dragged, in the shared inventory
    FIELD(bool, equipping);
    FIELD(int, fetchNumMod);                                // the next choice is so many places further on

    Handle<Object> ThingIn(const Handle<Object>& slot) const;       // of the bags, the body, the open container or the spoils; none: it is free
    bool PickUp(const Handle<Object>& slot);                // chooses what is dragged out of it; false: there is nothing to drag
    void PerformSwap();                                     // what lies in itemToSwap1 goes to itemToSwap2, if the hero can wear it there
    void HandTo(const Handle<Object>& portrait);            // what is dragged
    void EquipItem();                                       // the chosen item
    void UnequipItem();

    void PlayItemSound(const ItemBase& thisItem) const;     // what it is made of
    void DestroyItemFollowers();                            // of things no longer worn

    // ---- ItemCard.cpp
    // The card of the chosen item: what it is, what it does in the hands of the hero on show, and buttons for what can be done with it.
    // A worn thing of the same place is compared with it, figure by figure. Shops have a card of their own that says the same.
    FIELD(bool, canCompare);
    FIELD(Handle<Object>, compareButton);                   // shown while it is compared

    // What stands on it
    FIELD(Handle<Image>, itemIcon);                         // its parent frames it
    FIELD(Handle<TextGraphic>, weaponNameBoxText);
    FIELD(Handle<TextGraphic>, materialBoxText);
    FIELD(std::string, fakeLine);                           // before what an unknown enchantment hides
    FIELD(Handle<Image>, enchantTemplate);                  // to be copied, for each effect that works on the item
    FIELD(Handle<Object>, enchantHolder);                   // its first child stays

    // Buttons
    FIELD(Handle<Object>, consumeButton);
    FIELD(Handle<Object>, identifyButton);
    FIELD(Handle<ButtonTimer>, identifyButtonTimer);        // until the hero may try again
    FIELD(Handle<Object>, trashIcon);
    FIELD(Handle<Object>, trashOptions);                    // asks whether it shall go, and lies over all else until that is answered

    // Each chooses what lies in the slot that is selected, and shows its card.
    void FetchInventoryItemStats();                         // of the shared inventory, or of the loot of a battle
    void FetchCharacterItemStats();                         // on the body of the hero on show

    static void NameByQuality(ItemBase& item);              // "Fine Sword"
    Ref<ItemBase> WornInstead(const EntityStats& hero, const ItemBase& item) const;         // in its place; perhaps the empty item
    void FillItemBoxes();                                   // the card of the chosen item, anew; there is none for a free place
    float GetTraitValues(const EntityStats& thisES, std::string_view checkThis) const;     // what traits add for this kind of weapon

    // ---- ItemUse.cpp
    // What the player does with a single thing besides moving it: uses it on a hero, reads it, gives it away, throws it away.
    FIELD(Handle<TextGraphic>, trashText);                  // the question before it is gone for good

    void ConsumeItemProxy();                                // out of a list: the selected button is named "place/…/hero"; then a hero is chosen
    void ConsumeItemWithChar();                             // the chosen item, on the hero on show
    void IdentifyItem();                                    // the hero on show tries to; whoever has failed has a harder time for a while
    void ReadNote();                                        // and learns from it: a book teaches each hero once
    void GiveItem(Handle<Object> itemLocation, int numberToGive);      // the chosen item, which lies there, to whom the party talks with

    void TrashPrep();                                       // asks first
    void TrashItem();                                       // the chosen amount
    void SetHightlightTrash();                              // keeps it

    // ---- HeroNumbers.cpp
    // The numbers of the hero on show, beside its things: its strengths on one page, what it withstands on the other. The card of an
    // item takes their place.
    FIELD(bool, statsUp, true);                             // which page
    FIELD(bool, resistUp);
    FIELD(Handle<Object>, levelUpHighlighter);              // the hero on show has points to spend
    FIELD(Handle<TextGraphic>, characterLVLBoxText);
    FIELD(Handle<TextGraphic>, characterEXPBoxText);        FIELD(Handle<Slider>, characterEXPSlider);
    FIELD(Handle<Slider>, characterHPSlider);               FIELD(Handle<Slider>, characterMPSlider);
    FIELD(Handle<TextGraphic>, characterResistMindBoxText);
    FIELD(Handle<TextGraphic>, characterResistEvilBoxText);
    FIELD(Handle<TextGraphic>, characterResistAlterationBoxText);

    void FillStatBoxes();                                   // counts what the hero wears anew, and writes all numbers
    void WriteStatBoxes();                                  // the numbers as they stand
    void ToggleShowStats();                                 // the first page, alone
    void ToggleShowResist();                                // the second
    void ShowNumbers() const;                               // the present one, unless something else stands there
    void TriggerLvlTabs();                                  // marks of new points to spend

    // ---- HeroFigure.cpp, HeroSheet.cpp
    // The character sheet, opened by a hero's portrait: what the hero wears on its figure, beside the shared inventory. Whoever waits
    // for a hero to be chosen takes the portrait's press instead.
    // 
    // A place on the figure is a frame with two children: the picture of the thing, "BodyItemHead_Slot-2", and the mark of its quality.
    // The picture's own child has the shape that shows while the place is free.
    FIELD(Handle<Image>, characterFigure);                  // the hero itself, behind its things
    FIELD(std::string, previousCharacterName);
    FIELD(bool, switchingCharacter);                        // the last press led to another hero

    void ToggleInventory();                                 // a portrait, which may answer a question, or what closes the sheet
    void TurnToThings();                                    // for keys and pads, which answer nothing: of whose turn it is, or who was on show
    void GetPlayerName();                                   // the hero of the selected portrait comes on show
    void PopulatePersonalInventory();                       // draws what the hero wears anew, after every change of it
    void CloseInventory();                                  // whatever is selected
    void SetInventoryOnlyState(bool populateInv);           // leaves the other pages of the sheet
    void ToggleEquip();                                     // puts the item chosen last on, or takes it off
    void RefreshIcons();
    bool IsFromWorld() const;                   // not from a chest that is carried
    void LayDownWeapons() const;
    void FightOn() const;

    // Nobody asks for these.
    FIELD(int, currentBodySlotInt);                         // the place where the chosen item would be worn
    FIELD(std::string, lastClickedOn);                      // the name of what was selected last
    FIELD(Handle<Object>, currentPlayerSlot);               // the portrait pressed last

private:
    // ---- SharedInventory.cpp
    int FreePlace(const Object& holder) const;
    bool MayPutIn() const;                                          // CarriedChest.cpp: the chosen item, into the open chest
    void Select(const Ref<ItemBase>& item);

    // ---- InventoryGrid.cpp, InventoryPage.cpp
    Ref<ShopBase> KeepersShop() const;                              // of the keeper on show
    Ref<Sprite> MaterialFrame(const ItemBase& item) const;
    struct Grid {
        List<Handle<Object>> slots;
        int& start;                 // the first place on the page
        Handle<TextGraphic> pages;
        bool isSecond;
    };
    Grid First();
    Grid Second();
    void Build(const Element& area, const List<Handle<Object>>& slots, int columns, int rows);
    int ChosenPlace() const;                                        // in the shared inventory; -1: none
    void WritePages(const Grid& grid) const;
    void TurnPage(int& start, int to);
    int LastPage() const;
    void Paint(const Grid& grid);
    void PaintSlot(const Handle<Object>& picture, int place, bool isSecond);
    void ShowCount(const Object& frame, int count);
    void Notice(const Ref<ItemBase>& item, const Handle<Object>& slot, bool isSecond);
    void Blink(Object& slot);
    void StopBlinking();
    void FocusOnTab(int button);

    // ---- InventorySorting.cpp
    template <class Key> void Sort(const Key& key);

    // ---- ContainerWindow.cpp
    enum Part { Take = 2, TakeAll, Gold, Mine, partsOfWindow };     // of stashInventoryElements, behind the two that frame it
    static constexpr int worldSlots = 14;                   // of stashSlots; those of a carried chest follow
    void ShowWindow(bool isShown) const;
    Handle<Object> PartOfWindow(Part part) const;           // of the open one; it may lack some
    void LeaveField();
    void ReturnToField();
    void SpringTrap() const;
    void DrawSlots();
    void DrawSlot(Image& slot, const Handle<Object>& thing) const;
    void ShowStacks();
    void ClearSlot(int slot) const;
    void CloseIfEmpty();
    bool NeedsOtherPickaxe(const ItemBase& item) const;

    // ---- CarriedChest.cpp
    void DrawChest();

    // ---- LootWindow.cpp
    void PaintThing(Object& slot, const Object& thing) const;    // picture, frame and quality
    void ClearCombatSlot(Object& picture) const;
    bool HasLostBattle() const;
    void MineOre();
    void FindGem(float luck);
    void AddBonusOre();
    void SetOff();
    void PutAway();
    void NoteTaken() const;
    void ShowEmptySlot();
    void LeaveLoot() const;
    void Learn();
    static void AllowSaleIfEmpty(const StashController& carried);

    // ---- EquipmentRules.cpp
    // One end of a move: a slot, and what lies there.
    struct End {
        Handle<Object> slot, thing;
        Ref<ItemBase> item;
        bool isWorn = false;
    };
    // Whether the two may change places. Makes room in the hero's hands: what has to go lies in the shared inventory afterwards,
    // even if the move is refused in the end.
    bool MayChangePlaces(const End& first, const End& second);
    void TakeOff(int place);                                // what is worn there, into the shared inventory
    Ref<ItemBase> Worn(int place) const;
    struct Entry { ItemBase &comes, &goes; };
    bool CanPutOn(ItemBase& item) const;
    bool PrepareHands(const std::vector<Entry>& entries, const End& first, const End& second);
    bool FreeHandForShield();
    void FreeHandsForBow(const std::vector<Entry>& entries, const End& first, const End& second);
    bool TakeInOneHand(ItemBase& weapon);
    void TakeInBothHands(const Entry& entry);

    // ---- ItemMoves.cpp
    bool IsUnreadable(const Ref<ItemBase>& item);           // and the card says why
    bool MayHandleItems() const;
    void RunItemTraits() const;
    struct MoveEnd : End { Handle<Object> holder; };
    MoveEnd EndAt(const Handle<Object>& slot, bool isStart) const;
    bool Move();
    Handle<Object> KeepRest(const MoveEnd& end);            // in a free place of the bag; none: it was no stack
    void Stack(const MoveEnd& from, const MoveEnd& to);
    void Exchange(const MoveEnd& one, const MoveEnd& other) const;
    void Choose(const MoveEnd& from, const MoveEnd& to, bool isStacked);
    void WakeTriggers(const MoveEnd& end) const;
    void DressAgain();
    void ShowMove(const MoveEnd& from, const MoveEnd& to);
    void ChoosePlace(int place);
    void FocusOn(const Handle<Button>& from, const Handle<Button>& to) const;

    // ---- ItemCard.cpp
    void HideCardButtons() const;
    bool TakeSelectedSlot();
    bool IsFromBag() const { return currentlySelectedItem && currentlySelectedItem->name.find("ItemInv") != std::string::npos; }
    void ShowIcon(const ItemBase& item) const;
    void ShowButtons(const ItemBase& item, bool canBeRead) const;
    void DescribeLoot() const;
    void ShowStackButtons(const ItemBase& item);
    void ShowEffects(const ItemBase& item) const;
    void HideCard();

    // ---- ItemUse.cpp
    void ConsumeItem();
    bool Teach(ItemBase& item);
    void TellOfLore(const ItemBase& source) const;
    void QueueTriggers(ItemBase& item) const;

    // ---- HeroNumbers.cpp
    void ShowPage(bool isFirst);
    void WriteNumbers(const EntityStats& hero);
    void ListIconHolders();
    Handle<EntityStats> HeroOnShow() const;                 // none if it is nobody of the party

    // ---- HeroFigure.cpp, HeroSheet.cpp
    bool Answers(int slot);
    void Choose(int slot);
    void TurnSheet();                           // to the hero of the selected portrait; from whatever else is selected it closes
    void OpenOrClose();
    void ShowSheet(bool wasOpen);

    void TakeUpArms() const;
    void DrawPlace(int place) const;
    void DrawSecondHand() const;
    void LendSpells() const;
};
