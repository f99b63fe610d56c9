#pragma once
#include "platform/Component.h"

// A door or gate.
class DoorController : public Component {
    DESCRIBED(DoorController)
    FIELD(bool, open);
    FIELD(bool, staysOpen);
    FIELD(bool, destroyed);
    FIELD(bool, usingProxy);
};
