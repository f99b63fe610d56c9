#pragma once
#include "platform/Component.h"

// A second stick on the screen, with a disc of what the leader can do here.
class InteractionJoystick : public Component {
    DESCRIBED(InteractionJoystick)
    FIELD(Handle<Object>, selectionHighlighter);    // around the thing that is meant
    FIELD(bool, interactionJoystickInUse);
};
