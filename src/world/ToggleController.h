#pragma once
#include "platform/Component.h"

// A lever, button or anything else that can be flipped.
class ToggleController : public Component {
    DESCRIBED(ToggleController)
};
