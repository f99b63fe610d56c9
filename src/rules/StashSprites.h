#pragma once
#include "platform/Component.h"

// Pictures of chests that can be carried, by tier.
class StashSprites : public Component {
    DESCRIBED(StashSprites)
};
