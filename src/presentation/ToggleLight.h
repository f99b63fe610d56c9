#pragma once
#include "platform/Component.h"

// The party's torch and its camp.
class ToggleLight : public Component {
    DESCRIBED(ToggleLight)
    FIELD(float, torchLightRangeAdd);
};
