#pragma once
#include "platform/Component.h"

// Keeps the last lines of the log at hand.
class RuntimeLogCollector : public Component {
    DESCRIBED(RuntimeLogCollector)
};
