#pragma once
#include "ui/EquipmentRules.h"

class StashController;

// Moves things between the shared inventory and the body of the hero on show: by a drag, or by the buttons of the item's card.
// Two things change places, or like things become one stack. In a battle only the hero whose turn it is has its hands free.
class ItemMoves : public EquipmentRules {
    DESCRIBED(ItemMoves, EquipmentRules)
    FIELD(bool, readyToSwap);                               // a drag has begun
    FIELD(bool, swapOverride);                              // it leads into a container, or out of one
    FIELD(int, rememberItemInvNum);                         // the place of what is dragged, in the shared inventory
    FIELD(bool, equipping);
    FIELD(int, fetchNumMod);                                // the next choice is so many places further on
    FIELD(Handle<Object>, spellsButton);
    FIELD(Handle<StashController>, firstStashC);            // containers that take part
    FIELD(Handle<StashController>, secondStashC);

    void PerformSwap();                                     // what lies in itemToSwap1 goes to itemToSwap2, if the hero can wear it there
    void EquipItem();                                       // the chosen item
    void UnequipItem();

    void PlayItemSound(const ItemBase& thisItem) const;     // what it is made of
    void DestroyItemFollowers();                            // of things no longer worn

protected:
    bool IsUnreadable(const Ref<ItemBase>& item);           // and the card says why
    bool MayHandleItems() const;
    void ClearSpellMarks() const;                           // new spells, told of at their button
    void RunItemTraits() const;

private:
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
};
