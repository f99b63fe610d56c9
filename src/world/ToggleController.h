#pragma once
#include "platform/Component.h"

// A lever, button or anything else that can be flipped.
class ToggleController : public Component {
    DESCRIBED(ToggleController)
    FIELD(bool, codeInput);                         // the next press comes from a script, which needs no reach
};
