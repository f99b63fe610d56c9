#pragma once
#include "platform/Component.h"

// The talents of the leader.
class AbilityDetails : public Component {
    DESCRIBED(AbilityDetails)
    FIELD(float, oreBoostTimer);                    // while it runs, ore is easier to see
};
