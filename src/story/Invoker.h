#pragma once
#include "platform/Component.h"

// Carries one scripted action.
class Invoker : public Component {
    DESCRIBED(Invoker)
};
