#pragma once
#include "ui/ContainerWindow.h"

class Button;
class StashController;
class TextGraphic;

// Takes things out of the open container, or out of what a battle has brought. That is shown a page at a time.
class LootWindow : public ContainerWindow {
    DESCRIBED(LootWindow, ContainerWindow)
    FIELD(List<Handle<Object>>, combatInventorySlots, newList);     // pictures; the second child of their frame is the mark of quality
    FIELD(Handle<Button>, combatContinue);                          // leaves the battle: not while something unique lies there
    FIELD(Handle<Button>, combatTakeButton);
    FIELD(Handle<Button>, combatDownTab);
    FIELD(Handle<Button>, combatUpTab);
    FIELD(int, combatSlotStartNum);                                 // what lies in the first slot
    FIELD(int, combatSlotFillNum);                                  // free places behind the loot
    FIELD(bool, combatSlotFillStart);                               // the first page, before anything was chosen
    FIELD(Handle<Object>, combatResolutionTextBox);
    FIELD(Handle<Object>, newLineTextBox);                          // what parts its lines
    FIELD(Handle<TextGraphic>, stashGoldText);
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

protected:
    void PaintSlot(Object& slot, const Object& thing) const;    // picture, frame and quality

private:
    bool IsFromWorld() const;                   // not from a chest that is carried
    bool HasLostBattle() const;
    void Mine();
    void FindGem(float luck);
    void AddBonusOre();
    void SetOff();
    void PutAway();
    void NoteTaken() const;
    void ShowEmptySlot();
    void LeaveLoot() const;
    void Learn();
    void Redraw();
    void ShowFound(const Ref<class Sprite>& picture, Vec3 place) const;
    static void AllowSaleIfEmpty(const StashController& carried);
};
