#pragma once
#include "platform/Component.h"

// A picture apart from its container that takes presses for it.
class SubStashController : public Component {
    DESCRIBED(SubStashController)
};
