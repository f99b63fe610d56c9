#pragma once
#include "platform/Component.h"

// The player's keys, and the pad as it is in this frame.
class KeyMapperController : public Component {
    DESCRIBED(KeyMapperController)
};
