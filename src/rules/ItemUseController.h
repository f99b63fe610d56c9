#pragma once
#include "platform/Component.h"

// What happens when an item is eaten, drunk or used up.
class ItemUseController : public Component {
    DESCRIBED(ItemUseController)
};
