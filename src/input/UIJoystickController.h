#pragma once
#include "platform/Component.h"

// Which window keys and pads move in, and between what.
class UIJoystickController : public Component {
    DESCRIBED(UIJoystickController)
};
