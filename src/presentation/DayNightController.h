#pragma once
#include "platform/Component.h"

// The clock: day and night, rain, the sun and three moons.
class DayNightController : public Component {
    DESCRIBED(DayNightController)
};
