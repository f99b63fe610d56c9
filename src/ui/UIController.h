#pragma once
#include "platform/Component.h"

// The interface: its panels, and what others may ask of it.
class UIController : public Component {
    DESCRIBED(UIController)
};
