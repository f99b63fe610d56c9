#pragma once
#include "platform/Component.h"

// A shield in a combatant's hand.
class ShieldController : public Component {
    DESCRIBED(ShieldController)
};
