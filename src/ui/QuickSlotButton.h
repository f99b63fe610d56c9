#pragma once
#include "platform/Component.h"

// A place on the combat quick bar.
class QuickSlotButton : public Component {
    DESCRIBED(QuickSlotButton)
};
