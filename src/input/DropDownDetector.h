#pragma once
#include "platform/Component.h"

// Tells whether the list of a drop-down menu is open. Those of the field offer only what the party can do now.
class DropDownDetector : public Component {
    DESCRIBED(DropDownDetector)
    FIELD(bool, isOpen);
    void Enabled() override;
};
