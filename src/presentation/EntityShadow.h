#pragma once
#include "platform/Component.h"

// The shadow that follows a figure.
class EntityShadow : public Component {
    DESCRIBED(EntityShadow)
};
