#pragma once
#include "platform/Component.h"

// A trap.
class TrapController : public Component {
    DESCRIBED(TrapController)
    FIELD(bool, usingProxy);
};
