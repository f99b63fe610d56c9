#pragma once
#include "platform/Component.h"

// The shop of a keeper.
class ShopController : public Component {
    DESCRIBED(ShopController)
    FIELD(Ref<class ShopBase>, shopBase);
    FIELD(bool, offersGoods);

    void CheckToRemoveOldItems();
    void GenerateMissing(bool useSceneBatch);       // what it should have again; the batch is made item by item, by the scene
};
