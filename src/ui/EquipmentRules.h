#pragma once
#include "ui/LootWindow.h"

class EntityStats;

// What the hero on show may wear, in which place, and how two hands are shared between weapon, shield and arrows.
class EquipmentRules : public LootWindow {
    DESCRIBED(EquipmentRules, LootWindow)
    FIELD(int, currentBodySlotInt);                         // the place where the chosen item would be worn
    FIELD(Handle<Button>, equipButton);
    FIELD(Handle<Button>, unequipButton);
    FIELD(Handle<Object>, wieldTwoHandedButton);
    FIELD(Handle<TextGraphic>, unifiedInfoBox);             // the text of the card

    bool CheckSlotRequirement(const ItemBase& itemBase, std::string_view invSlotName) const;
    Handle<Object> PlaceAvailabilityHighlighter();          // marks the place for the chosen item and gives its slot; none: it cannot be worn
    void RemoveSetBonuses(const ItemBase& thisItem) const;  // which the other pieces lent it
    void ToggleWeildTowHanded();                            // the weapon worn: with one hand, or with both

protected:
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

private:
    struct Entry { ItemBase &comes, &goes; };
    bool CanPutOn(ItemBase& item) const;
    bool PrepareHands(const std::vector<Entry>& entries, const End& first, const End& second);
    bool FreeHandForShield();
    void FreeHandsForBow(const std::vector<Entry>& entries, const End& first, const End& second);
    bool TakeInOneHand(ItemBase& weapon);
    void TakeInBothHands(const Entry& entry);
    int PlaceFor(const ItemBase& item) const;
};
