#pragma once
#include "platform/Component.h"

// What keys and pads can reach on every screen, in order.
class ButtonLists : public Component {
    DESCRIBED(ButtonLists)
};
