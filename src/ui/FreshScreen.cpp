#include "ui/UIController.h"
#include "core/Tracker.h"
#include "economy/RespecController.h"
#include "input/BinaryChoiceController.h"
#include "input/DismissController.h"
#include "lifecycle/StatTrackerController.h"
#include "platform/Graphic.h"
#include "platform/Widgets.h"
#include "story/AlertController.h"
#include "ui/Bag.h"
#include "ui/MapController.h"
#include "ui/PickList.h"
#include "world/DisarmController.h"
#include "world/StashController.h"

// Before another game takes the place of this one. A new window, and a new sign that one is open, is named here too.

static void HideAll(const List<Handle<Object>>& things) { for (const Handle<Object>& thing : things) Show(thing, false); }

void UIController::CloseEverything() {
    Bag& bags = Bags();
    StopAll();
    if (pickList) pickList->Close();
    for (const Handle<Object>& flying : flyingButtons) if (flying) flying->Destroy();
    flyingButtons.Clear();
    EndFlashes();
    if (IsOn(disarmController)) disarmController->Get<DisarmController>()->CloseDisarmController();
    if (stashIsOpen) bags.CloseStash();
    CloseShop();
    if (respeccing) Tracker::ST->respecMenu->CloseRespec();
    if (IsOn(alertScroll)) alertController->ClickCycle();
    if (const Handle<BinaryChoiceController> choice = Tracker::ST->binaryChoiceController) {
        choice->object.SetActive(false);
        choice->choiceActive = false;
    }
    for (const Handle<Dropdown>& list : {loreDropdown, searchDropdown, actionDropdown}) if (list) list->Hide();
    if (dismissController) dismissController->object.SetActive(false);
    if (const Handle<StatTrackerController> board = Tracker::ST->messageBoard) board->theBoard->SetActive(false);
    if (screenFlash) screenFlash->object.SetActive(false);
    shopTabActive = false;
    for (const Handle<Object>& window : {shopTab, inputScroll, dialogueScroll, dialogueBook, characterCreationUI, exchangeController, interactionMenu,
                                         saveLoadTab, locationSelectMenu, charSelectMenu, loadingScreenSplit, bags.itemStatsDisplay,
                                         bags.markForSaleButton, bags.sortingMenu, bags.trashOptions, splitSetupGroup})
        Show(window, false);
    for (const List<Handle<Object>>& pages : {settingsPreferencesElements, achievementElements, stashInventoryElements}) HideAll(pages);
    HideBattle();

    using UI = UIController;
    for (bool UI::*isOpen : {&UI::inventoryToggle, &UI::settingsToggle, &UI::creditsToggle, &UI::questsToggle, &UI::recipesToggle,
                             &UI::formationToggle, &UI::monsterStatisticsToggle, &UI::combatResolutionToggle, &UI::campingToggle,
                             &UI::talking, &UI::shopping, &UI::brewing, &UI::training, &UI::servicing, &UI::respeccing,
                             &UI::consuming, &UI::stashIsOpen, &UI::aFloatingMenuIsOpen, &UI::dropdownIsOpen, &UI::isDragging,
                             &UI::swappingCharacters})
        this->*isOpen = false;
    bags.takingAll = false;
    if (Tracker::ST->mapController->inMap) Tracker::ST->mapController->Close();
    Tracker::ST->mapController->CancelMaker();
    bags.currentStash = {};
    bags.currentStashC = {};
    lastSpellImage = nullptr;
    ToggleAllTabs();
}

void UIController::HideBattle() {
    buttonMenuToggles.Clear();                      // those that would come back after a menu
    quickSlotStatus = false;
    HideAll(quickSlotLineUp);
    for (const Handle<Object>& part : {skipTurnButton, delayTurnButton, autoTurnButton, fleeButton, combatSummonButton, gridButton, movementDisplay,
                                       actionPanel, combatTooltipButton})
        Show(part, false);
    for (const Handle<Object>& holder : {combatStatSlidersGroup, skillAbilitySpellButtonHolder})
        if (holder) for (const Handle<Object>& made : holder->Children()) made->Destroy();
    Show(turnOrderHolder, true);                    // a menu may have hidden it
    const int portraits = turnOrderHolder ? turnOrderHolder->ChildCount() : 0;
    for (int i = 1; i < portraits; ++i) turnOrderHolder->Child(i)->Destroy();               // the first is their frame
    combatStatSliders.Clear();
    sliderHPIndicators.Clear();
    allEntitiesID.Clear();
}
