#pragma once
#include "economy/Workbench.h"

class ItemAttributeModifier;

// Enchantments taken off things wait here, to be put on others. None is chosen before the player does so.
class EnchantmentPool : public ListPage {
    DESCRIBED(EnchantmentPool, ListPage)
    int basePrice = 0;                                              // what the present thing adds to each

    void Choose();
    void Enabled() override;
    int Picked() const { return isPicked_ ? chosen_ : -1; }         // its place among them
    int PriceOf(int place) const;                                   // in manatite
    void PopulateEnchants(bool keepsChoice);                                    // anew

private:
    void Gather() override;
    void Chosen(const Entry& card) override;
    bool isPicked_ = false;
};

// Takes enchantments off things, puts them on others, and makes them stronger. All but the first costs manatite.
class EnchantController : public Workbench {
    DESCRIBED(EnchantController, Workbench)
    FIELD(Handle<Object>, displayGroup);                            // shown while the panel is open
    NEEDED(Handle<EnchantmentPool>, pool);
    NEEDED(Handle<Button>, amplifyButton);
    NEEDED(Handle<Button>, stripEnchantButton);
    NEEDED(Handle<Button>, trashButton);
    NEEDED(Handle<Object>, question);                               // whether the chosen enchantment shall go for good

    static int AmplifyCost(const ItemBase& item);
    void StripEnchant();
    void AmplifyEnchantment();
    void ThrowAway();                                               // asks first
    void DestroyEnchantment();
    void KeepEnchantment();
    void Reassess();                                                // another enchantment was chosen
    void Enabled() override;

private:
    bool Takes(const ItemBase& item) const override;
    void Prepare(const Piece& piece) override;
    void Chosen(const Entry& card) override;
    void Do(const Piece& piece) override;
    Color Glow(const ItemBase&) const override { return {1, 1, 1, 1}; }
};
