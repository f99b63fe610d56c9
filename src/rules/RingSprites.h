#pragma once
#include "platform/Component.h"

// Pictures of rings, by tier.
class RingSprites : public Component {
    DESCRIBED(RingSprites)
};
