#pragma once
#include "platform/Component.h"

// All achievements, and the banner of a new one.
class AchievementController : public Component {
    DESCRIBED(AchievementController)
};
