#pragma once
#include "ui/BattleControls.h"
#include "ui/InventorySorting.h"
#include "ui/TooltipAlerts.h"

// The interface: its panels, and what others may ask of it. Each family of its operations has a header of its own.
class UIController : public InventorySorting, public TooltipAlerts, public BattleControls {
    DESCRIBED(UIController, InventorySorting, TooltipAlerts, BattleControls)
    void UpdateStatSlider();            // life and mana of the party, after any change of them
    void FillStatBoxes();
    void ToggleShowStats();             // the hero's numbers beside the inventory
    void FetchInventoryItemStats();     // the card of the item chosen
    Routine PriceFlash(int price, std::string colorString);
    void PopulatePersonalInventory();   // of the hero on show
    void TriggerLvlTabs();              // marks of new points to spend
    void BeginFlashCharacterIcon(Handle<Object> iconToFlashGO, Color colorToFlash, float flashSpeed);

    void ReLinkScene();                 // to the scene now shown
    void MeasureCanvas();               // when the window has another size
    void ToggleJoystick(bool onOrOff);  // both sticks; off whatever is asked where they would disturb
    void CheckQuestAlerts();            // marks the journal while it has something new
    void ToggleButtonLineup();          // shows the buttons that the party may use now
    void SetButtonLineup(bool toSet);   // these, or none
    void ClearPlayerButtons();          // those of the heroes, on the HUD
    // After a text was written: fits its size and its lines, where the player's language asks for it.
    void FixCJKWrapping(Handle<TextGraphic> textComponent);
    bool AreSettingsOpen() const { return !settingsUIElements.IsEmpty() && settingsUIElements[0] && settingsUIElements[0]->IsActiveInScene(); }
    void SetTutorialState(bool onOrOff);
    void ToggleQuests();
    void ToggleSettings();
    void ChangeShopInventoryRange(int changeBy);
    void CloseStash();

    // Whether the pointer points at the interface and not at the scene; the second does not count the sticks. While a pad's buttons
    // do the pressing, it never does.
    bool IsPointerOverUIObject() const;
    bool IsPointerOverUIObjectSansThumbstick() const;
    void JoystickToggleAlpha(float alpha);              // of the stick to walk with
    void TalkToggle();                  // a conversation with the present talker
    void AddQuest(const Ref<class QuestBase>& quest, bool addAlerts, bool displayAlert);     // to the journal
};
