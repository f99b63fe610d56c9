#pragma once
#include "platform/Component.h"

class Image;
class Sprite;

// The sign of a shop near by. It comes down from above, and a press on it calls the keeper. Its first child has the keeper's name.
class ShopSign : public Component {
    DESCRIBED(ShopSign)
    NEEDED(List<Ref<Sprite>>, pictures, newList);       // of trades
    NEEDED(Handle<Object>, keeper);

    void Drop(const std::string& keeperName, int picture);
    static void Raise();
    void HangingShopButton();
};
