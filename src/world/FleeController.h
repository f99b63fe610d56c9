#pragma once
#include "platform/Component.h"

// A small animal that runs away.
class FleeController : public Component {
    DESCRIBED(FleeController)
};
