#pragma once
#include "platform/Component.h"

// The day of a townsperson.
class DailyBehaviorController : public Component {
    DESCRIBED(DailyBehaviorController)
};
