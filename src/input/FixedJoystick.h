#pragma once
#include "platform/Component.h"

// The stick on the screen. Keys and pads move it too.
class FixedJoystick : public Component {
    DESCRIBED(FixedJoystick)
    FIELD(bool, joyStickInUse);
    FIELD(Vec2, direction);                         // up to 100 for each axis

    bool IsUnderPointer() const;
    void SimulatePointerUp();                       // lets go of it
};
