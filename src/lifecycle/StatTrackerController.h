#pragma once
#include "platform/Component.h"

// The board that shows what the party has done.
class StatTrackerController : public Component {
    DESCRIBED(StatTrackerController)
};
