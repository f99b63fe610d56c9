#pragma once
#include "platform/Component.h"
#include <vector>

class ItemBase;
class ShopController;
class TextGraphic;
class Toggle;

// Sells many things at once: it shows how many they are and what they bring, and asks before it does so.
class SellMenu : public Component {
    DESCRIBED(SellMenu)
    NEEDED(Handle<Toggle>, sellMagical);                        // enchanted things too
    NEEDED(Handle<Toggle>, sellNonVendor);                      // at half the price, what the keeper does not deal in but would take
    NEEDED(Handle<Object>, kinds);                              // its buttons are named after kinds: "Sell/Necklace/Ring"
    NEEDED(Handle<Object>, question);
    NEEDED(Handle<TextGraphic>, questionText);

    void Open(const Handle<ShopController>& keeper);
    void AskQuestion(const std::string& what);                          // "marked", "accepted", "wearable", or the kinds of the pressed button
    void ShowKinds();                                           // which the keeper deals in; the others only bring half
    void ExecuteInvoker();
    void CloseMenu();

private:
    struct Piece { Handle<Object> thing; Ref<ItemBase> item; };
    bool Qualifies(const ItemBase& item) const;
    std::vector<Piece> Choose() const;                          // and puts prices on them
    std::string Name() const;

    Handle<ShopController> keeper_;
    std::string what_;
    std::vector<std::string> wanted_;                           // kinds
};
