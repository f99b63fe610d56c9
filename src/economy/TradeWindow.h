#pragma once
#include "ui/ListPage.h"

class Button;
class Image;
class ItemBase;
class SellMenu;
class ServicesMenu;
class ShopController;

// The party deals with the keeper it talks to: the keeper's goods on one page, the party's things on the next, and services on the last.
// The talk waits behind it.
class TradeWindow : public ListPage {
    DESCRIBED(TradeWindow, ListPage)
    NEEDED(Handle<Image>, buyTab);
    NEEDED(Handle<Image>, sellTab);
    NEEDED(Handle<Image>, servicesTab);
    NEEDED(Handle<TextGraphic>, gold);
    NEEDED(List<Handle<Object>>, goodsPage, newList);   // what only the first two pages have
    NEEDED(Handle<ServicesMenu>, services);
    NEEDED(Handle<SellMenu>, sellMenu);
    NEEDED(List<Handle<Object>>, sellButtons, newList); // what can be done with the party's own things besides selling them one by one
    NEEDED(List<Handle<Object>>, ownButtons, newList);  // of these, what is done to the chosen thing
    NEEDED(Handle<Button>, tradeButton);
    NEEDED(Handle<TextGraphic>, tradeText);
    NEEDED(Handle<Object>, amount);                     // how many of a stack

    void Open();                                        // with whoever speaks in the book
    void Close();                                       // back to the talk
    void ShowGoods() { Turn(false); }
    void ShowBag() { Turn(true); }
    void ShowServices();
    void ToggleSellOptions();                           // many things at once
    void More() { Count(1); }
    void Fewer() { Count(-1); }
    void Trade();                                       // what is chosen changes hands, and gold the other way
    void MarkForSale();
    void Lock();                                        // it cannot be sold until it is unlocked
    void Update() override;

private:
    struct Offer {
        Handle<Object> thing;
        Ref<ItemBase> item;
        std::string obstacle;                           // why it cannot change hands
    };
    void Turn(bool sells);
    void ShowTab(const Handle<Image>& tab);
    void Gather() override;
    void Chosen(const Entry& card) override;
    Handle<Button> Deed() const override { return tradeButton; }
    bool IsStale() const override;                      // another hero deals, or the keeper has something new
    void Count(int change);
    void AddOffer(const Handle<Object>& thing, const Ref<ItemBase>& item);
    void Dress(const Object& row, const ItemBase& item) const;      // as its slot in a bag
    void ShowPrice();
    Routine PriceFlash();                               // it shrinks into its place
    const Offer* Picked() const { return std::size_t(chosen_) < offers_.size() ? &offers_[std::size_t(chosen_)] : nullptr; }

    Handle<ShopController> shop_;
    Handle<Object> dealer_;                             // the hero whose Barter counts
    std::vector<Offer> offers_;
    int goods_ = 0, count_ = 1;
    bool sells_ = false;
    Routine flash_;
};
