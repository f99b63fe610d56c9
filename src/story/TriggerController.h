#pragma once
#include "platform/Component.h"

// A place or thing that sets off scripted actions.
class TriggerController : public Component {
    DESCRIBED(TriggerController)
    void TriggerInitiate();
};
