#pragma once
#include "platform/Component.h"

// Everything that works on somebody for a time.
class BuffController : public Component {
    DESCRIBED(BuffController)
};
