#pragma once
#include "platform/Component.h"
#include "platform/World.h"
#include <vector>

class AbilityBase;
class Button;
class ButtonTimer;
class CombatCycler;
class Dropdown;
class Element;
class EntityStats;
class Image;
class ItemBase;
class QuickSlotButton;
class ShopBase;
class Slider;
class Sprite;
class StashBase;
class StashController;
class TextGraphic;

// The interface: its panels, and what others may ask of it. Its sources are named below, each with what it does.
class UIController : public Component {
    DESCRIBED(UIController)

    // ---- UIController.cpp
    // What the interface shows and what is chosen in it. Panels bring their own parts of this along.
    FIELD(Handle<class SceneController>, sceneController);
    FIELD(Handle<class CombatCycler>, combatCycler);                // in battles only
    NEEDED(Handle<class PartyController>, partyController);
    FIELD(Handle<class EntityStats>, characterStats);               // whose things and numbers are shown
    FIELD(Handle<Object>, currentCharacter);                        // the same hero's object
    NEEDED(List<Handle<Object>>, ui_playerSlots, newList);          // the portraits, in the order of the party
    FIELD(Handle<class Dropdown>, loreDropdown);
    FIELD(Handle<Object>, currentTalker);

    FIELD(Handle<Object>, mainCanvas);
    FIELD(float, canvasScale, 1);
    FIELD(Handle<class Image>, screenFlash);                        // covers the whole screen; off when nothing flashes
    FIELD(Handle<class Camera>, mapCamera);
    FIELD(Handle<class SpriteRenderer>, fogMaskRenderer);           // mist over the whole picture; its first four children belong to it
    FIELD(Handle<Object>, titlePopUpHolder);                        // the name of a scene just entered
    FIELD(Handle<Object>, titleLetterFade);                         // to be copied: one of its letters
    FIELD(Handle<class InteractionJoystick>, interactionJoystick);

    // Windows
    NEEDED(Handle<Object>, alertScroll);
    NEEDED(Handle<class AlertController>, alertController);
    FIELD(Handle<Object>, inputScroll);                             // for typing a text
    FIELD(Handle<Object>, dialogueScroll);                          // the speeches of cutscenes
    NEEDED(Handle<class ScrollController>, scrollController);
    FIELD(Handle<class BookController>, bookController);
    FIELD(Handle<class NoteController>, noteController);
    FIELD(Handle<class InfoController>, infoController);
    FIELD(bool, aMenuIsOpen, true);                                 // until the first look at all panels
    FIELD(bool, screenIsCoveredByMenu, true);
    FIELD(bool, talking);
    FIELD(bool, shopping);
    FIELD(bool, aFloatingMenuIsOpen);
    FIELD(bool, brewing);
    FIELD(bool, training);
    FIELD(bool, servicing);
    FIELD(bool, respeccing);                                        // points are given out anew
    FIELD(bool, stashIsOpen);
    FIELD(bool, dropdownIsOpen);
    FIELD(bool, inventoryToggle);
    FIELD(Handle<Object>, dialogueBook);                            // the book of conversations
    FIELD(Handle<Object>, loadingScreen);
    FIELD(Handle<Object>, loadingScreenSplit);                      // opens upon a battle
    FIELD(Handle<Object>, characterCreationUI);
    FIELD(Handle<Object>, systemTimerHolder);                       // countdowns over containers that fill up again
    FIELD(bool, consuming);                                         // somebody is about to eat or drink
    FIELD(Handle<Object>, disarmController);
    NEEDED(Handle<class ControlsWindow>, controls);
    FIELD(Handle<class DismissController>, dismissController);
    FIELD(Handle<Object>, exchangeController);
    FIELD(Handle<Object>, interactionMenu);                         // over a creature that is held pressed
    NEEDED(Handle<Object>, saveLoadTab);                            // the saved games
    NEEDED(Handle<class Label>, saveLoadText);                      // their title
    NEEDED(List<Handle<Object>>, saveLoadButtons, newList);         // one for each slot
    FIELD(Handle<Object>, locationSelectMenu);
    NEEDED(Handle<Object>, charSelectMenu);
    NEEDED(Handle<Object>, skillAbilitySpellButtonHolder);
    FIELD(List<Handle<Object>>, settingsUIElements, newList);
    FIELD(List<Handle<Object>>, recipeUIElements, newList);
    FIELD(Handle<class BrewWindow>, brewWindow);                    // opened by kettles
    FIELD(List<Handle<Object>>, questUIElements, newList);
    FIELD(int, questStartNum);                                      // the first quest on the page
    FIELD(int, questNum);                                           // the one being read
    NEEDED(List<Handle<Object>>, stashInventoryElements, newList);
    FIELD(List<Handle<Object>>, campingUIElements, newList);

    // Buttons: torch, search, camp, action, talent, map, stealth; and menu, lore
    NEEDED(List<Handle<Object>>, buttonLineUp, newList);
    NEEDED(List<Handle<Object>>, upperLeftButtons, newList);
    NEEDED(List<Handle<Object>>, statsLineUp, newList);             // beside the inventory
    FIELD(Handle<Object>, stealthCenter);                           // where the tutorial points for sneaking
    NEEDED(Handle<class Dropdown>, searchDropdown);
    FIELD(Handle<class Dropdown>, actionDropdown);
    FIELD(Handle<class Image>, abilityButtonImage);
    FIELD(Ref<class Sprite>, specialActive);                        // on the talent's button when it is ready
    FIELD(Ref<class Sprite>, lastSpellImage);                       // of the spell cast last, to be cast again

    // Sticks on the screen: one to walk, one to act
    FIELD(Handle<Object>, joyStick);
    FIELD(Handle<class FixedJoystick>, fixedJoystick);

    // The sign of a shop, which comes down from above
    FIELD(Handle<Object>, shopTabMover);
    FIELD(Handle<Object>, shopTab);
    FIELD(Handle<class Image>, shopTabSubImage);
    FIELD(Vec3, shopTabStart);                                      // where it hides
    FIELD(bool, shopTabActive);

    // The party's portraits
    FIELD(List<Handle<class Image>>, ui_SlotImages, newList);
    FIELD(List<Handle<Object>>, statSliders, newList);
    FIELD(Vec3, scaleFixer, Vec3{1, 1, 1});
    FIELD(Handle<Object>, ui_SlotPlace_1);                          // the place of the first
    FIELD(Handle<Object>, downCharObject);                          // a portrait that is pressed
    FIELD(bool, downOnCharacter);
    FIELD(bool, isDragging);

    // Who does what in camp, and where that is shown
    FIELD(Handle<Object>, firstAider);
    FIELD(Handle<Object>, keepWatcher);
    FIELD(Handle<Object>, musicPlayer);
    FIELD(Handle<Object>, fAHeroHolder);
    FIELD(Handle<Object>, kWHeroHolder);
    FIELD(Handle<Object>, pMHeroHolder);
    FIELD(Handle<Object>, aidGroup);
    FIELD(Handle<Object>, watchGroup);
    FIELD(List<Handle<Object>>, campingButtonLineUp, newList);

    FIELD(bool, displayInventory, true);                            // the things, and not what the hero can do
    FIELD(Handle<Object>, combatSkillsDisplay);                     // the pages that show it
    FIELD(bool, showingStats);                                      // on the character sheet
    FIELD(bool, monsterStatisticsToggle);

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

    // ---- Panels.cpp
    // The panels that cover the field. Flags say which are open: one at a time, but for the spoils of a battle and the camp, which
    // stand beside others. Whoever changes a flag calls ToggleAllTabs, and the screen, the clock and the buttons follow.
    FIELD(bool, settingsToggle);
    FIELD(bool, creditsToggle);
    FIELD(bool, questsToggle);
    FIELD(bool, recipesToggle);
    FIELD(bool, formationToggle);
    FIELD(bool, combatResolutionToggle);
    FIELD(bool, campingToggle);

    // What belongs to each: the first is the panel itself
    FIELD(List<Handle<Object>>, inventoryUIElements, newList);
    FIELD(List<Handle<Object>>, creditsUIElements, newList);
    NEEDED(List<Handle<Object>>, monsterStatisticsUIElements, newList);
    FIELD(List<Handle<Object>>, combatResolutionUIElements, newList);
    FIELD(List<Handle<Object>>, formationUIElements, newList);
    FIELD(List<Handle<Object>>, settingsPreferencesElements, newList);      // a page of the settings, as the next
    FIELD(List<Handle<Object>>, achievementElements, newList);

    // Small windows and marks that go when panels change
    FIELD(Handle<Object>, splitSetupGroup);
    FIELD(Handle<Object>, readButton);
    FIELD(Handle<Object>, availabilityHighlighter);
    FIELD(Handle<Object>, characterHighlighter);                    // around the portrait of the hero on show
    FIELD(bool, swappingCharacters);                                // two heroes change places: panels stay as they are

    FIELD(Handle<TextGraphic>, partyGoldBox);
    FIELD(Handle<Object>, tooltipButton);                           // there are hints to be read
    FIELD(Handle<Object>, combatTooltipButton);
    FIELD(Handle<Object>, joyStickButton);                          // shows or hides the stick

    void ToggleAllTabs();
    bool CheckForMenus();                       // pauses the world behind a panel, or lets it go on; true: one is open
    // For whoever opens or closes a window, or changes the pace: nobody else sets the time scale.
    void SetWorldSpeed() const;
    void ResumeAt(float speed) const;           // the pace before a pause that changed nothing else, unless the world is still held up

    // Each opens its panel and closes the others, or closes it. While all clicking is off, nothing opens.
    void ToggleSettings();
    void ToggleCredits();
    void ToggleQuests();
    void ToggleRecipes();
    void ToggleMonsterStatistics();
    void ToggleCombatResolution();
    void ToggleCampingUI();                     // beside the others; not in a battle
    void ToggleMap();
    void ToggleFormation();                     // who stands where in battle

    bool MayOpenSettings() const;               // not while somebody speaks or types
    bool AreSettingsOpen() const { return IsShown(settingsUIElements); }
    static bool IsShown(const List<Handle<Object>>& panel) { return !panel.IsEmpty() && IsOn(panel[0]); }

    void CloseWindow(Handle<Object> closeThis);
    void DisableButtons();                      // until the next look at them

    // Whether the pointer points at the interface and not at the scene; the second does not count the sticks. While a pad's
    // buttons do the pressing, it never does.
    bool IsPointerOverUIObject() const;
    bool IsPointerOverUIObjectSansThumbstick() const;
    void SetDropDown(bool amIActive);           // open at once, closed with the end of the frame

    // ---- ButtonRows.cpp
    // The buttons around the field, as far as the story has given them to the player, and the sticks on the screen.
    FIELD(List<Handle<Object>>, quickSlotLineUp, newList);          // in battles
    FIELD(bool, quickSlotStatus);                                   // the battle wants them seen
    FIELD(List<Handle<Object>>, flyingButtons, newList);            // on their way to their places
    FIELD(Handle<Object>, iaJoyStick);
    FIELD(List<Ref<class Sprite>>, subSpritesLore, newList);        // of what the lore button offers
    FIELD(List<Ref<class Sprite>>, subSpritesAction, newList);      // and the action button

    void ToggleButtonLineup();                  // shows what may be used now
    void SetButtonLineup(bool toSet);           // the same, or nothing
    void DisableLineupButtons();                // until the next look at them
    void ToggleQuickSlotLineup();
    void ToggleStatsLineup();

    void ToggleJoystick(bool toggleValue);      // the sticks; that for actions stays wherever there may be something to do
    void JoyStickButton(bool setOnly);          // turns their pictures on or off; or only shows them as they were turned
    void JoystickToggleAlpha(float alpha);      // of the stick to walk with
    void JoystickToggleVisibility(bool isOn);

    // The story gives the player a button: it flies there from the middle of the screen. Then its flag of the progress is set.
    void ButtonPopIntoPlace(Handle<Object> buttonToMimic, const std::string& boolToEnable, bool useSubSprite, const Ref<class Sprite>& spriteToUse);

    void GenerateButtonFlasher(Handle<Object> attachTo);            // points it out
    void ResetButton(Handle<class Image> thisButton);               // its own colour again
    void SetTutorialState(bool onOrOff);                            // shows the running tutorial again, or hides it
    void SetTutorialObject(Handle<Object> setThis);                 // what its present step waits for
    void SetClickedAsTutorialObject();
    void SendMessageMe(const std::string& messageThis);             // runs the operation of that name

    // ---- PartyPortraits.cpp
    // The party beside the field: a portrait for each member, with its life and its mana. Whoever drops one portrait on another has
    // the two heroes change places; the first of them leads.
    NEEDED(Handle<Object>, statSlider);                             // to be copied: a frame that holds the two bars
    NEEDED(Handle<Object>, createdStatSliders);
    FIELD(Ref<class Sprite>, specialWaiting);                       // on the talent's button until it is ready again
    FIELD(List<Handle<Object>>, ui_skillIndicators, newList);       // there are new points to spend: one mark for each portrait
    FIELD(List<Handle<Object>>, ui_abilityIndicators, newList);
    FIELD(List<Handle<Object>>, ui_traitIndicators, newList);
    NEEDED(Handle<Object>, highlightHolder);
    FIELD(std::string, currentCharacterName);

    // A drag: what is moved, and what lies under the pointer
    FIELD(Handle<Object>, itemToSwap1);
    FIELD(Handle<Object>, itemToSwap2);

    void CreateStatSliders();                   // after members came or went
    void UpdateStatSlider();                    // after any change of life or mana: who falls leads no longer
    void UpdateSliders();
    void UpdateIconColors();                    // who is dead, poisoned, frozen or of stone; and who gets up follows again

    void PerformCharacterSwap();                // of the two portraits above, unless a round of a battle is going on
    void PlaceCharacterHighlighter();           // around the hero on show
    void HighLightAllCharacters(const List<Handle<class EntityStats>>& confirmedCharacters);     // until the next call

    void BeginFlashCharacterIcon(Handle<Object> iconToFlashGO, Color colorToFlash, float flashSpeed);
    Routine FlashCharacterIcon(Handle<Object> iconToFlashGO, Color colorToFlash, float flashSpeed);     // in real time

    // ---- SharedInventory.cpp
    // Lists of items have no gaps: a free place is held by the empty item, "blank_item". Things move by changing places with it, so
    // that nothing else moves. Nothing here redraws the inventory, but SplitItems.
    FIELD(Handle<Object>, currentItem);             // chosen, wherever it lies
    FIELD(Ref<ItemBase>, currentItemBase);
    FIELD(Handle<Object>, currentlySelectedItem);   // its slot
    FIELD(Handle<Object>, previouslySelectedItem);
    NEEDED(Handle<Object>, dummySlot);              // stands for the slot of an item on another page: its name tells which
    FIELD(float, inventorySlots, 15);               // on a page

    // So many of a stack, or so many days of camping
    FIELD(int, amountToImpliment);
    FIELD(Handle<TextGraphic>, splitNumberDisplay);
    FIELD(Handle<TextGraphic>, campDaysNumberDisplay);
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
    void ChangeAmountToImpliment(int amountToChangeBy);     // within what can be bought, sold, camped or split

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
    void MarkForSale();                                             // the chosen item, or not any more
    void PutIntoChest();                                            // the chosen item, into the one that stands beside the bag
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
    FIELD(Handle<Object>, systemTimerTemplate);             // over containers that fill up again
    FIELD(Handle<class FoundCard>, stashCard);              // tells of the chosen thing

    void OpenStash(const Ref<StashBase>& thisStash, Handle<Object> stash, const List<Handle<Object>>& itemsInContainer);
    void CloseStash();
    void SetStashButtons();                                 // for keys and pads

    // ---- CarriedChest.cpp
    // A chest out of the bag opens beside it, in the place of the hero's things. Its slots, "ItemDrop-1" and so on, follow those of the
    // world in stashSlots; so do its parts in stashInventoryElements.
    FIELD(Handle<TextGraphic>, chestTitle);

    void OpenDropStash();                                   // the chosen one, as far as its lock and its trap allow
    void SendItemToDropChest();                             // a thing dragged into it, out of it or within it changes places
    void FetchStashItemStats(const std::string& parseThis); // chooses what lies in the slot of that name; none given: in the one selected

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

    void PopulateCombatInventory(bool clearOut);
    void IncreaseCombatStartNum(int increaseBy);
    void ClearCombatSlots();
    void SetUpCombatEndButtons();               // for keys and pads

    // ---- EquipmentRules.cpp
    // What the hero on show may wear, in which place, and how two hands are shared between weapon, shield and arrows.
    FIELD(int, currentBodySlotInt);                         // the place where the chosen item would be worn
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
    FIELD(std::string, lastClickedOn);                      // the name of what was selected last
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
    FIELD(Handle<Object>, trashOptions);                    // asks whether it shall go; its second and third child are the answers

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
    FIELD(Handle<Object>, currentPlayerSlot);               // the portrait pressed last
    FIELD(std::string, previousCharacterName);
    FIELD(bool, switchingCharacter);                        // the last press led to another hero

    void ToggleInventory();                                 // a portrait, or what closes the sheet
    void GetPlayerName();                                   // the hero of the selected portrait comes on show
    void PopulatePersonalInventory();                       // draws what the hero wears anew, after every change of it
    void CloseInventory();                                  // whatever is selected
    void SetInventoryOnlyState(bool populateInv);           // leaves the other pages of the sheet
    void ToggleEquip();                                     // puts the item chosen last on, or takes it off
    void RefreshIcons();

    // ---- Journal.cpp
    // The pages of what the party knows. They fill themselves; others may ask them to do it anew.
    FIELD(int, recipeNum);                          // the one being read
    void FillRecipeBoxes();                         // after the party has more of something, or less
    void FillMonsterStatBoxes();                    // the page at which the bestiary lies open
    void ToggleRecipesWithinBrew();                 // beside the kettle, whose window stays open
    void CheckQuestAlerts();                        // marks the journal while it has something new

    // ---- TooltipAlerts.cpp
    // Hints that scripts have collected for the player, read one at a time in the alert window; and what else tells of the things
    // on the screen.
    FIELD(int, tooltipNum);                         // the hint that is shown
    FIELD(bool, toolTipActive);                     // there is one to be read: its button may flash
    FIELD(bool, showingInfo);                       // the alert window shows hints
    FIELD(List<Handle<Object>>, detailedUIInfoUIElements, newList);
    FIELD(List<Handle<TextGraphic>>, sliderHPIndicators, newList);          // life in numbers, each on its bar over a combatant

    void ShowNextTooltip(Handle<Object> thisTooltip);       // in a battle it offers a tutorial instead
    void NextToolTip(bool forward);
    void DeactivateTooltipButton() { toolTipActive = false; }
    void ShowHintButton() const;                    // after every change of place or panel
    void ResetTurnOutliners();                      // nobody's place in the turn order is pointed at any more
    static void CheckDistanceDisable(Object& uiElement, const Object& player, const Object& target, float acceptDistance);     // grey: too far away

    // ---- SkillList.cpp
    // All that the hero whose turn it is could do, laid out over the field: spells first, then abilities.
    FIELD(Handle<Object>, spellButton);             // the second child marks spells that are too hard
    FIELD(float, spellAbilityButtonScale, 1);

    void GenerateSpellsAbilitiesCombat();           // opens the list, or closes it

    // ---- BattleControls.cpp
    // What the interface shows in a battle only, and the buttons of the hero whose turn it is.
    FIELD(Handle<Object>, skipTurnButton);
    FIELD(Handle<Image>, skipTurnImage);
    FIELD(Ref<Sprite>, skipTurnNormal);
    FIELD(Ref<Sprite>, skipTurnHighlighted);
    FIELD(Handle<Object>, delayTurnButton);
    FIELD(Handle<Object>, fleeButton);              // at the edge of the field
    FIELD(Handle<Object>, autoTurnButton);
    FIELD(Handle<Object>, combatSummonButton);      // calls in another hero
    FIELD(Handle<Object>, movementDisplay);
    FIELD(Handle<TextGraphic>, movementNumDisplay); // steps left
    FIELD(Handle<Object>, actionPanel);             // tells what the next press does
    NEEDED(Handle<TextGraphic>, actionPanelText);
    FIELD(Handle<Object>, gridButton);
    FIELD(Handle<Object>, gridObject);              // the lines between the tiles
    NEEDED(Handle<Object>, turnOrderHolder);        // portraits in the order of their turns, behind its first child
    FIELD(Handle<Object>, turnOrderFrame);          // to be copied for each
    FIELD(Handle<Object>, cascadingEnemiesHolder);  // the fallen, among the results
    FIELD(List<Handle<Object>>, combatQuickButtons, newList);
    FIELD(Handle<Object>, firstEnemy);
    FIELD(Handle<Object>, middleTile);              // the mark on which a pad begins

    // Bars of life over the enemies. Each has the place of its combatant in CombatCycler::statSliderCC.
    FIELD(Handle<Object>, combatStatSlider);        // to be copied; its fourth child has the numbers
    FIELD(Handle<Object>, combatStatSlidersGroup);
    FIELD(List<Handle<Slider>>, combatStatSliders, newList);
    FIELD(List<int>, allEntitiesID, newList);
    FIELD(float, windowAdjustment, 1);

    // Of the way there, and hidden meanwhile
    FIELD(List<Handle<Object>>, levelUpTabs, newList);
    FIELD(Handle<Object>, campCenter);
    FIELD(Handle<Object>, musicParticles);

    // While anybody walks, attacks or casts, turns do not end.
    void SkipTurnProxy();
    void DelayTurnProxy();
    void FleeProxy();
    void AutoProxy();
    void FlipCharProxy();
    void SummonHeroProxy(const std::string& heroName);
    void ToggleCombatGrid();
    void SetSliderColor(Handle<Slider> thisSlider, Color newColor);
    Routine SplitLoadingScreen();                   // opens like a gate

    // A menu covers them: those that were seen come back after it.
    FIELD(List<Handle<Object>>, buttonMenuToggles, newList);
    void FillToggleCombatButtons();
    void EmptyToggleCombatButtons();

    // ---- FreshScreen.cpp
    void CloseEverything();                     // whatever is open, asked or fought over: another game begins

    // ---- BattleExit.cpp
    // The way out of a battle: the area has been waiting behind it, and takes the party back a few frames later.
    FIELD(Handle<Object>, cascadingEnemiesBlank);                   // to be copied: one of the fallen

    void UnloadCombat(bool askFirst);           // may ask whether loot is left behind
    Routine FinishUnloadComabt();
    void FinishUnload();                        // the field's interface, and the heroes as they walk
    void ActivateNewScene();                    // lets the waiting scene begin

    // ---- CampRoles.cpp
    void RemoveCampActor(std::string_view whichRoleToRemove);       // nobody is "Tender", "Watcher" or "MusicPlayer" any more, unless time flies

    // ---- FieldMenus.cpp
    // The lists of commands on the field. A list rests at a value behind its last command, so that each can be chosen again.
    FIELD(Handle<class PickList>, pickList);
    void GenerateSpellsAbilitiesList(const std::string& kind);      // "Spells": what the party may cast here
    void GenerateItemList(bool consumable);                         // what it may use up; in a battle, a second call gives the choice up
    void SearchOption();                        // what the party looks for above all; then it searches, once in fifteen seconds

    // ---- UIController.cpp
    static constexpr int callOrder = -800;      // it stands before anybody opens a panel
    static ClassWide<bool> iExist;              // the first one serves the whole run of the game
    void Created() override;
    void Start() override;

    void CreateItemFollower(class EntityController& thisEC, Object& thisItem);      // what floats along with whoever wears it, once for each item

    void ReLinkScene();                 // to the scene now shown
    void MeasureCanvas();               // when the window has another size
    void CheckForQuestCompletion();     // asks everybody who watches a goal
    FIELD(Handle<Object>, playerButtonHolder);
    void ClearPlayerButtons();          // those of the heroes to choose from, unless the party rests
    // After a text was written: fits its size and its lines, where the player's language asks for it.
    void FixCJKWrapping(Handle<TextGraphic> textComponent);
    void FillQuestBoxes();              // the quest being read
    void ShowTeleportOptions();         // the stones that are awake
    void ShowAllTeleportOptions();      // for developers: every scene
    void CloseShop();                   // and the kettle
    void SuggestInnStay();              // asks whether the party stays the night, for the price of this scene's inn

    void TalkToggle();                  // a conversation with the present talker
    void AddQuest(const Ref<class QuestBase>& quest, bool addAlerts, bool displayAlert);     // to the journal

private:
    // ---- Panels.cpp
    void Turn(bool UIController::*panel);             // opens it alone, or closes it
    void TurnWithin(bool UIController::*opener, bool UIController::*page);       // closed, it leads back to where it was opened from
    bool wasOpenedWithin_ = false;
    void ClearPopUps() const;
    void SoundMenu(int sound) const;
    void ShowInventoryView();
    void CloseSmallWindows();
    void ShowPanels();
    bool IsAnyMenuOpen() const;
    bool IsWorldHeldUp() const;
    void Pause();
    void Resume();
    void ShowLifeBars(bool areShown) const;
    void CancelTutorials();
    void OpenLore(bool UIController::*page, int sound);
    Routine CloseDropDown();

    // ---- ButtonRows.cpp
    bool IsFieldFree() const;
    void ShowStickPictures(bool areShown) const;

    // ---- PartyPortraits.cpp
    void EndFlashes();
    void ShowNewPoints() const;                 // marks on the portraits
    struct Flash { Handle<Image> icon; Color rest; int number; };       // and what it looks like afterwards
    std::vector<Flash>::iterator FlashOf(const Handle<Image>& icon);
    void Tint(const Handle<Image>& icon, Color color);
    int SlotOf(const Handle<Object>& portrait) const;
    bool MaySwap(int source, int target) const;
    void ExchangeHeroes(int source, int target) const;
    void RestTalent();
    void RejoinLeader(int slot) const;
    void WalkOn() const;
    void KeepShowing(int slot);
    void Remark(int source, int target) const;
    Handle<Object> Frame(int slot) const;
    std::vector<Flash> flashes_;
    int flashNumber_ = 0;

    // ---- SharedInventory.cpp
    int FreePlace(const Object& holder) const;
    bool MayPutIn() const;                                          // the chosen item, into the open chest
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
    int PriceOf(const ItemBase& item, float barter, bool isSold) const;     // what the party gets for it from the keeper on show, or would pay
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
    bool IsFromWorld() const;                   // not from a chest that is carried
    bool HasLostBattle() const;
    void HideFound() const;
    void MineOre();
    void FindGem(float luck);
    void AddBonusOre();
    void SetOff();
    void PutAway();
    void NoteTaken() const;
    void ShowEmptySlot();
    void LeaveLoot() const;
    void Learn();
    void Redraw();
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
    void KeepRest(const MoveEnd& end);
    void Stack(const MoveEnd& from, const MoveEnd& to);
    void Exchange(const MoveEnd& one, const MoveEnd& other) const;
    void Choose(const MoveEnd& from, const MoveEnd& to, bool isStacked);
    void WakeTriggers(const MoveEnd& end) const;
    void DressAgain() const;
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
    bool AnswersBattle() const;
    bool AnswersWindow();
    bool MayOpen() const;
    bool IsHeroFree() const;                    // to look into its bag in the middle of a battle
    void ClearScreen();
    void ChooseForOption();
    void OpenOrClose();
    void ShowSheet(bool wasOpen);
    void FightOn() const;
    void HandleItemsInBattle() const;

    void TakeUpArms() const;
    void DrawPlace(int place) const;
    void DrawSecondHand() const;
    void LendSpells() const;

    // ---- TooltipAlerts.cpp
    void OfferTutorial();
    void OpenHint(const List<std::string>& hints, bool hasLargeLayout);

    // ---- SkillList.cpp
    struct Layout { Vec3 corner; float step, rightEnd, x = 0, y = 0; };
    void Open(CombatCycler& battle);
    void CloseEmpty(CombatCycler& battle);
    void ListSpells(const EntityStats& caster, const QuickSlotButton& pattern, Layout& layout) const;
    void ListAbilities(const EntityStats& caster, const QuickSlotButton& pattern, Layout& layout) const;
    Object& AddButton(const EntityStats& caster, const AbilityBase& skill, const QuickSlotButton& pattern, Layout& layout) const;
    void FrameFirst() const;

    // ---- BattleControls.cpp
    bool IsBusy() const;

    // ---- FreshScreen.cpp
    void HideBattle();

    // ---- BattleExit.cpp
    bool IsLootLeft() const;
    void AskForLoot() const;
    void TakeBackSwapped();
    void EndFight(int member) const;
    void ShowField() const;
    void RestoreLight() const;

    // ---- UIController.cpp
    void PlaceSticks() const;
};
