/*
 * Clears the interface of everything that belongs to the running game. CloseEverything first hides
 * the news and stops what is under way, then closes windows through their own functions where they
 * have one, hides the rest directly, and finally resets the flags and handles that tell what is
 * open. ForgetChoices drops the state that outlives a closed window, such as filters and page
 * positions. All of it works on the shared UI, party and Tracker, which must exist.
 */
#include "ui/FreshScreen.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "economy/RespecController.h"
#include "exploration/PartyController.h"
#include "input/BinaryChoiceController.h"
#include "input/ButtonLists.h"
#include "input/DismissController.h"
#include "input/Navigation.h"
#include "input/UIJoystickController.h"
#include "lifecycle/StatTrackerController.h"
#include "platform/Label.h"
#include "platform/Widgets.h"
#include "story/AlertController.h"
#include "ui/Bag.h"
#include "ui/BattleControls.h"
#include "ui/HeroGrowth.h"
#include "ui/ListPage.h"
#include "ui/MapController.h"
#include "ui/PickList.h"
#include "ui/SearchMenu.h"
#include "ui/UIController.h"
#include "world/DisarmController.h"

// Before another game takes the place of this one. A new window, and a new sign that one is open, is named here too.

static void HideAll(const List<Handle<Object>>& things) { for (const Handle<Object>& thing : things) Show(thing, false); }

// The two texts are kept and only hidden, as they are used again; the signs in the holders are
// destroyed.
void HideNews() {
    for (const Handle<TextGraphic>& news : {Tracker::ST->alertText, Tracker::ST->overTopText}) if (news) news->object.SetActive(false);
    for (const Handle<Object>& signs : {Variables().popUpHolder, Variables().topPopUpHolder}) if (signs) signs->DestroyChildren();
}

void ForgetChoices() {
    const UIController& shown = UI();
    PartyController& party = Party();
    // Both counters belong to the party, not to a page, so the loop over the pages below would not
    // reach them.
    party.itemStartNum = party.dupItemStartNum = 0;
    party.inviteReplace = false;                        // nobody makes room for a guest any more
    SearchMenu::Forget();
    for (const Handle<ListPage>& page : shown.mainCanvas->GetAll<ListPage>(true)) page->Forget();
    shown.combatSkillsDisplay->Get<HeroGrowth>()->Forget();
}

void CloseEverything() {
    UIController& shown = UI();
    Bag& bags = shown.Bags();
    HideNews();
    Tracker::ST->buttonLists->combatState = 0;          // the frame of keys or a pad leaves the buttons: its hint holds the world
    Navigation::Forget();
    shown.StopAll();
    if (shown.pickList) shown.pickList->Close();
    // They are destroyed and do not arrive: Arrive would set a flag in the progress and show the
    // real button. The list is emptied after the loop, not during it.
    for (const Handle<Object>& flying : shown.flyingButtons) if (flying) flying->Destroy();
    shown.flyingButtons.Clear();
    shown.EndFlashes();
    if (IsOn(shown.disarmController)) shown.disarmController->Get<DisarmController>()->CloseDisarmController();
    // This and the test of respeccing below read flags that the loop further down sets to false.
    // If that loop came first, both closing functions would be skipped.
    if (shown.stashIsOpen) bags.CloseStash();
    shown.CloseShop();
    if (shown.respeccing) Tracker::ST->respecMenu->CloseRespec();
    if (IsOn(shown.alertScroll)) shown.alertController->ClickCycle();
    if (const Handle<BinaryChoiceController> choice = Tracker::ST->binaryChoiceController) {
        // The question goes away without an answer being given; choiceActive is cleared with it,
        // so that nothing takes it for still open.
        choice->object.SetActive(false);
        choice->choiceActive = false;
    }
    for (const Handle<Dropdown>& list : {shown.loreDropdown, shown.searchDropdown, shown.actionDropdown}) if (list) list->Hide();
    Tracker::ST->uiJoystickController->dropDownOpen = false;        // an open list keeps the sticks away
    if (shown.dismissController) shown.dismissController->object.SetActive(false);
    if (const Handle<StatTrackerController> board = Tracker::ST->messageBoard) board->theBoard->SetActive(false);
    if (shown.screenFlash) shown.screenFlash->object.SetActive(false);
    shown.shopTabActive = false;
    // These windows are simply hidden. One that needs more than that on closing is dealt with by
    // its own call above.
    for (const Handle<Object>& window : {shown.shopTab, shown.inputScroll, shown.dialogueScroll, shown.dialogueBook, shown.characterCreationUI, shown.exchangeController,
                                         shown.saveLoadTab, shown.locationSelectMenu, shown.charSelectMenu, shown.loadingScreenSplit, bags.itemStatsDisplay,
                                         bags.markForSaleButton, bags.sortingMenu, bags.trashOptions, shown.splitSetupGroup})
        Show(window, false);
    HideAll(shown.stashInventoryElements);
    shown.CloseSettingsPages();
    shown.InBattle().Clear();

    using UI = UIController;
    // Pointers to members let one loop reset all these flags, so each must be a bool of
    // UIController itself. It stands after the closing calls, which may still depend on the flags.
    for (bool UI::*isOpen : {&UI::inventoryToggle, &UI::settingsToggle, &UI::creditsToggle, &UI::questsToggle, &UI::recipesToggle,
                             &UI::formationToggle, &UI::monsterStatisticsToggle, &UI::combatResolutionToggle, &UI::campingToggle,
                             &UI::talking, &UI::shopping, &UI::brewing, &UI::training, &UI::servicing, &UI::respeccing,
                             &UI::consuming, &UI::stashIsOpen, &UI::aFloatingMenuIsOpen, &UI::dropdownIsOpen, &UI::isDragging,
                             &UI::swappingCharacters})
        shown.*isOpen = false;
    bags.takingAll = false;
    // Close runs only if the map is open, while CancelMaker is called in either case.
    if (Tracker::ST->mapController->inMap) Tracker::ST->mapController->Close();
    Tracker::ST->mapController->CancelMaker();
    bags.currentStash = {};
    bags.currentStashC = {};
    bags.HideFound();
    if (bags.itemHighlighter) bags.itemHighlighter->Destroy();
    shown.lastSpellImage = nullptr;
    // Comes after the toggles are cleared, in the same order as when Formation goes back to the
    // inventory: first the toggles, then the tabs.
    shown.ToggleAllTabs();
}
