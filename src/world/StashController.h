#pragma once
#include "platform/Component.h"

// A container that can be opened.
class StashController : public Component {
    DESCRIBED(StashController)
};
