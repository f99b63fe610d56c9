#pragma once
#include "ui/UIControllerState.h"

class TextGraphic;

// The panels that cover the field. Flags say which are open: one at a time, but for the spoils of a battle and the camp, which
// stand beside others. Whoever changes a flag calls ToggleAllTabs, and the screen, the clock and the buttons follow.
class Panels : public UIControllerState {
    DESCRIBED(Panels, UIControllerState)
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
    FIELD(List<Handle<Object>>, monsterStatisticsUIElements, newList);
    FIELD(List<Handle<Object>>, combatResolutionUIElements, newList);
    FIELD(List<Handle<Object>>, formationUIElements, newList);
    FIELD(List<Handle<Object>>, giveItemUIElements, newList);       // shown by shops: hidden whenever another panel opens or closes
    FIELD(List<Handle<Object>>, settingsPreferencesElements, newList);      // a page of the settings, as the next
    FIELD(List<Handle<Object>>, achievementElements, newList);

    // The views of the inventory; with none of them, the things themselves
    FIELD(bool, displayAbilities);
    FIELD(bool, displaySpells);
    FIELD(bool, displaySkills);
    FIELD(bool, lookingAtNewAbilities);
    FIELD(bool, lookingAtTraits);
    FIELD(bool, buyingTraits);

    // Small windows and marks that go when panels change
    FIELD(Handle<Object>, skillDetailPanel);
    FIELD(Handle<Object>, skillSelectionMenu);
    FIELD(Handle<Object>, splitSetupGroup);
    FIELD(Handle<Object>, readButton);
    FIELD(Handle<Object>, monsterLoreDisplay);                      // holds the rows of the bestiary behind its first child
    FIELD(Handle<Object>, damageIconHolder);
    FIELD(Handle<Object>, newMonster);                              // the creature on show in the bestiary
    FIELD(Handle<Object>, availabilityHighlighter);
    FIELD(Handle<Object>, characterHighlighter);                    // around the portrait of the hero on show
    FIELD(bool, swappingCharacters);                                // two heroes change places: panels stay as they are

    FIELD(Handle<TextGraphic>, partyGoldBox);
    FIELD(List<Handle<TextGraphic>>, abilityPointsDisplays, newList);       // points to spend, of the hero on show
    FIELD(List<Handle<TextGraphic>>, traitPointsDisplays, newList);
    FIELD(Handle<Object>, tooltipButton);                           // there are hints to be read
    FIELD(Handle<Object>, combatTooltipButton);
    FIELD(Handle<Object>, joyStickButton);                          // shows or hides the stick

    void ToggleAllTabs();
    bool CheckForMenus();                       // pauses the world behind a panel, or lets it go on; true: one is open

    // Each opens its panel and closes the others, or closes it. While all clicking is off, nothing happens.
    void ToggleSettings();
    void ToggleCredits();
    void ToggleQuests();
    void ToggleRecipes();
    void ToggleMonsterStatistics();
    void ToggleCombatResolution();
    void ToggleCampingUI();                     // beside the others; not in a battle

    bool MayOpenSettings() const;               // not while somebody speaks or types
    bool AreSettingsOpen() const { return IsShown(settingsUIElements); }
    static bool IsShown(const List<Handle<Object>>& panel) { return !panel.IsEmpty() && IsOn(panel[0]); }

    void EnableInstructionMenu();
    void CloseWindow(Handle<Object> closeThis);
    void DisableButtons();                      // until the next look at them

    // Whether the pointer points at the interface and not at the scene; the second does not count the sticks. While a pad's
    // buttons do the pressing, it never does.
    bool IsPointerOverUIObject() const;
    bool IsPointerOverUIObjectSansThumbstick() const;
    void SetDropDown(bool amIActive);           // open at once, closed with the end of the frame

protected:
    void Turn(bool Panels::*panel);             // opens it alone, or closes it
    void ClearPopUps() const;
    void SoundMenu(int sound) const;
    void ShowInventoryView();

private:
    void CloseSmallWindows();
    void ShowPanels();
    void ShowUnspentPoints();
    void Pause();
    void Resume();
    void ShowLifeBars(bool areShown) const;
    void CancelTutorials();
    void OpenLore(bool Panels::*page, int sound);
    Routine CloseDropDown();
};
