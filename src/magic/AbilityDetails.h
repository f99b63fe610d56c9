#pragma once
#include "platform/Component.h"

// The talents of the leader.
class AbilityDetails : public Component {
    DESCRIBED(AbilityDetails)
};
