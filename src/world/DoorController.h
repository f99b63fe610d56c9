#pragma once
#include "platform/Component.h"

// A door or gate.
class DoorController : public Component {
    DESCRIBED(DoorController)
};
