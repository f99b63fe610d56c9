#pragma once
#include "platform/Component.h"

// Pictures of necklaces, by tier.
class NecklaceSprites : public Component {
    DESCRIBED(NecklaceSprites)
};
