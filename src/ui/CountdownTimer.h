#pragma once
#include "platform/Component.h"

// Shows how long something still takes.
class CountdownTimer : public Component {
    DESCRIBED(CountdownTimer)
};
