#pragma once
#include "platform/Component.h"

// The panel for locks and traps.
class DisarmController : public Component {
    DESCRIBED(DisarmController)
    void CloseDisarmController();
};
