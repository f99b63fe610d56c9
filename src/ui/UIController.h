#pragma once
#include "ui/BattleExit.h"
#include "ui/CampRoles.h"
#include "ui/FieldMenus.h"
#include "ui/HeroSheet.h"
#include "ui/TooltipAlerts.h"
#include "platform/World.h"

// The interface: its panels, and what others may ask of it. Each family of its operations has a header of its own.
class UIController : public HeroSheet, public TooltipAlerts, public BattleExit, public CampRoles, public FieldMenus {
    DESCRIBED(UIController, HeroSheet, TooltipAlerts, BattleExit, CampRoles, FieldMenus)
    static constexpr int callOrder = -800;      // it stands before anybody opens a panel
    static ClassWide<bool> iExist;              // the first one serves the whole run of the game
    void Created() override;
    void Start() override;

    void FillMonsterStatBoxes();        // the open page of the bestiary
    void SetMonsterStatButtons();       // for keys and pads
    Routine PriceFlash(int price, std::string colorString);
    void CreateItemFollower(class EntityController& thisEC, Object& thisItem);      // what floats along with whoever wears it, once for each item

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
    void SendItemToDropChest(Handle<StashController> from, Handle<StashController> to);     // what is dragged; none: the shared inventory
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
