#pragma once
#include "platform/Component.h"

// The sun or a moon on its dial.
class RotationController : public Component {
    DESCRIBED(RotationController)
    FIELD(bool, risen);
};
