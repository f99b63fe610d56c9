#pragma once
#include "platform/Component.h"

// The stick on the screen.
class FixedJoystick : public Component {
    DESCRIBED(FixedJoystick)
};
