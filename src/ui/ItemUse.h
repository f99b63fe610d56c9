#pragma once
#include "ui/ItemCard.h"

// What the player does with a single thing besides moving it: uses it on a hero, reads it, gives it away, throws it away.
class ItemUse : public ItemCard {
    DESCRIBED(ItemUse, ItemCard)
    FIELD(Handle<TextGraphic>, trashText);                  // the question before it is gone for good
    FIELD(Handle<Button>, shopSellButton);
    FIELD(Handle<Button>, shopSellLock);                    // its children: a padlock open, and one closed

    void ConsumeItemProxy();                                // out of a list: the selected button is named "place/…/hero"; then a hero is chosen
    void ConsumeItemWithChar();                             // the chosen item, on the hero on show
    void ReadNote();                                        // and learns from it: a book teaches each hero once
    void GiveItem(Handle<Object> itemLocation, int numberToGive);      // the chosen item, which lies there, to whom the party talks with

    void TrashPrep();                                       // asks first
    void TrashItem();                                       // the chosen amount
    void CancelTrash();
    void ToggleItemLock(bool toggleFirst);                  // a locked item cannot be sold

private:
    void ConsumeItem();
    void ResumeTime() const;
    bool Teach(ItemBase& item);
    void TellOfLore(const ItemBase& book) const;
    void QueueTriggers(ItemBase& item) const;
};
