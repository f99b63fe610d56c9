#pragma once
#include "platform/Component.h"

// Draws a circle of a given range on the ground.
class CircleProjector : public Component {
    DESCRIBED(CircleProjector)
};
