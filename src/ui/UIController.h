#pragma once
#include "ui/BattleExit.h"
#include "ui/CampRoles.h"
#include "ui/LootWindow.h"
#include "ui/TooltipAlerts.h"
#include "platform/World.h"

// The interface: its panels, and what others may ask of it. Each family of its operations has a header of its own.
class UIController : public LootWindow, public TooltipAlerts, public BattleExit, public CampRoles {
    DESCRIBED(UIController, LootWindow, TooltipAlerts, BattleExit, CampRoles)
    static constexpr int callOrder = -800;      // it stands before anybody opens a panel
    static ClassWide<bool> iExist;              // the first one serves the whole run of the game
    void Created() override;
    void Start() override;

    void FillStatBoxes();
    void FillMonsterStatBoxes();        // the open page of the bestiary
    void SetMonsterStatButtons();       // for keys and pads
    void ToggleShowStats();             // the hero's numbers beside the inventory
    void FetchInventoryItemStats();     // the card of the item chosen
    Routine PriceFlash(int price, std::string colorString);
    void PopulatePersonalInventory();   // of the hero on show
    void CreateItemFollower(class EntityController& thisEC, Object& thisItem);      // what floats along with whoever wears it, once for each item
    void TriggerLvlTabs();              // marks of new points to spend

    void ReLinkScene();                 // to the scene now shown
    void MeasureCanvas();               // when the window has another size
    void CheckForQuestCompletion();     // asks everybody who watches a goal
    void CheckQuestAlerts();            // marks the journal while it has something new
    FIELD(Handle<Object>, playerButtonHolder);
    void ClearPlayerButtons();          // those of the heroes to choose from, unless the party rests
    // After a text was written: fits its size and its lines, where the player's language asks for it.
    void FixCJKWrapping(Handle<TextGraphic> textComponent);
    void FillQuestBoxes();              // the quest being read
    void ShowAllTeleportOptions();      // for developers: every scene
    void ChangeShopInventoryRange(int changeBy);
    void CloseShop();
    void EmtpySkillLocks();
    void PopulateAbilities();
    void PopulateSpells();
    void PopulateSkills();
    void ToggleAddSkillsMenu(bool playSound);
    void ToggleTraitsMenu(bool buying);

    void TalkToggle();                  // a conversation with the present talker
    void AddQuest(const Ref<class QuestBase>& quest, bool addAlerts, bool displayAlert);     // to the journal

private:
    void PlaceSticks() const;
};
