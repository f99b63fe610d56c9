#pragma once
#include "platform/Component.h"

// The shop of a keeper.
class ShopController : public Component {
    DESCRIBED(ShopController)
    FIELD(Ref<class ShopBase>, shopBase);
};
