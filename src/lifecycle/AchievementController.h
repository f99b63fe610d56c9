#pragma once
#include "platform/Component.h"

// All achievements, and the banner of a new one.
class AchievementController : public Component {
    DESCRIBED(AchievementController)
    void TestAchivement(const std::string& toTest);         // counts again what it asks for
};
