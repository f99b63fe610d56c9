#pragma once
#include "ui/ItemMoves.h"

class ButtonTimer;
class Image;

// The card of the chosen item: what it is, what it does in the hands of the hero on show, and buttons for what can be done with it.
// A worn thing of the same place is compared with it, figure by figure. Shops have a card of their own that says the same.
class ItemCard : public ItemMoves {
    DESCRIBED(ItemCard, ItemMoves)
    FIELD(std::string, lastClickedOn);                      // the name of what was selected last
    FIELD(bool, canCompare);
    FIELD(Handle<Object>, compareButton);                   // shown while it is compared

    // What stands on it
    FIELD(Handle<Image>, itemIcon);                         // its parent frames it
    FIELD(Handle<TextGraphic>, weaponNameBoxText);
    FIELD(Handle<TextGraphic>, materialBoxText);
    FIELD(std::string, fakeLine);                           // before what an unknown enchantment hides
    FIELD(Handle<Image>, enchantTemplate);                  // to be copied, for each effect that works on the item
    FIELD(Handle<Object>, enchantHolder);                   // its first child stays
    FIELD(Handle<Object>, shopItemInfoHolder);              // the shop's card
    FIELD(Handle<Image>, shopItemIcon);
    FIELD(Handle<TextGraphic>, unifiedShopInfoBox);
    FIELD(Handle<TextGraphic>, shopWeaponNameBoxText);
    FIELD(Handle<TextGraphic>, shopMaterialBoxText);

    // Buttons
    FIELD(Handle<Object>, consumeButton);
    FIELD(Handle<Object>, identifyButton);
    FIELD(Handle<ButtonTimer>, identifyButtonTimer);        // until the hero may try again
    FIELD(Handle<Object>, trashIcon);
    FIELD(Handle<Object>, trashOptions);                    // asks whether it shall go; its second and third child are the answers
    FIELD(Handle<Object>, noteDisplay);                     // beside what can be read or used up

    // Each chooses what lies in the slot that is selected, and shows its card.
    void FetchInventoryItemStats();                         // of the shared inventory, or of the loot of a battle
    void FetchCharacterItemStats();                         // on the body of the hero on show

    void FillItemBoxes();                                   // the card of the chosen item, anew; there is none for a free place
    float GetTraitValues(const EntityStats& thisES, std::string_view checkThis) const;     // what traits add for this kind of weapon

protected:
    void HideCardButtons() const;

private:
    bool TakeSelectedSlot();
    bool IsFromBag() const { return currentlySelectedItem && currentlySelectedItem->name.find("ItemInv") != std::string::npos; }
    Ref<ItemBase> FindRival(const ItemBase& item);
    void NameByQuality(ItemBase& item) const;
    void ShowIcon(const ItemBase& item) const;
    void ShowButtons(const ItemBase& item) const;
    void ShowStackButtons(const ItemBase& item);
    void ShowEffects(const ItemBase& item) const;
    void HideCard();
    void Write(const Handle<TextGraphic>& place, const Handle<TextGraphic>& inShop, const std::string& text) const;
};
