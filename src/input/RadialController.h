#pragma once
#include "platform/Component.h"

// The wheel of eight actions.
class RadialController : public Component {
    DESCRIBED(RadialController)
};
