#pragma once
#include "platform/Component.h"

// Takes enchantments off items and puts them on others.
class EnchantController : public Component {
    DESCRIBED(EnchantController)
    FIELD(Handle<Object>, displayGroup);            // shown while the panel is open
};
