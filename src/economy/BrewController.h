#pragma once
#include "platform/Component.h"

// The brewing of potions.
class BrewController : public Component {
    DESCRIBED(BrewController)
};
