#pragma once
#include "platform/Component.h"

// The party: its members in order, their inventory and gold.
class PartyController : public Component {
    DESCRIBED(PartyController)
};
