#pragma once
#include "platform/Component.h"

// A trap.
class TrapController : public Component {
    DESCRIBED(TrapController)
    FIELD(bool, usingProxy);
    FIELD(Handle<class BoxCollider>, thisCollider);         // its area
    FIELD(int, difficulty);
    FIELD(bool, disabled);
};
