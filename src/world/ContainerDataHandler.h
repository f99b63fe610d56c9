#pragma once
#include "platform/Component.h"

// Captures the living scene into its record.
class ContainerDataHandler : public Component {
    DESCRIBED(ContainerDataHandler)
};
