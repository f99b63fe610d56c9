#pragma once
#include "ui/ListPage.h"

class Button;
class Image;
class ItemBase;
class ShopController;

// The party deals with the keeper it talks to: the keeper's goods on one page, the party's things on the other. The talk waits behind it.
class TradeWindow : public ListPage {
    DESCRIBED(TradeWindow, ListPage)
    NEEDED(Handle<Image>, buyTab);
    NEEDED(Handle<Image>, sellTab);
    NEEDED(Handle<TextGraphic>, gold);
    NEEDED(Handle<Button>, tradeButton);
    NEEDED(Handle<TextGraphic>, tradeText);
    NEEDED(Handle<Object>, amount);                     // how many of a stack

    void Open();                                        // with whoever speaks in the book
    void Close();                                       // back to the talk
    void ShowGoods() { Turn(false); }
    void ShowBag() { Turn(true); }
    void More() { Count(1); }
    void Fewer() { Count(-1); }
    void Trade();                                       // what is chosen changes hands, and gold the other way

private:
    struct Offer {
        Handle<Object> thing;
        Ref<ItemBase> item;
        std::string obstacle;                           // why it cannot change hands
    };
    void Turn(bool sells);
    void Gather() override;
    void Chosen(const Entry& card) override;
    bool IsStale() const override;                      // another hero deals, or the keeper has something new
    void Count(int change);
    void AddOffer(const Handle<Object>& thing, const Ref<ItemBase>& item);
    void ShowPrice();
    void Buy(const Offer& offer, int count);
    void Sell(const Offer& offer, int count);
    const Offer* Picked() const { return chosen_ < int(offers_.size()) ? &offers_[std::size_t(chosen_)] : nullptr; }

    Handle<ShopController> shop_;
    Handle<Object> dealer_;                             // the hero whose Barter counts
    std::vector<Offer> offers_;
    int goods_ = 0, count_ = 1;
    bool sells_ = false;
};
