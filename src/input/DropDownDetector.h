#pragma once
#include "platform/Component.h"

// Tells whether the list of a drop-down menu is open.
class DropDownDetector : public Component {
    DESCRIBED(DropDownDetector)
    FIELD(bool, isOpen);
};
