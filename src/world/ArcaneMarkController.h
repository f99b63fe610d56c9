#pragma once
#include "platform/Component.h"

// An arcane mark on the ground.
class ArcaneMarkController : public Component {
    DESCRIBED(ArcaneMarkController)
};
