#pragma once
#include "platform/Component.h"

// Makes a light live.
class LightFlicker : public Component {
    DESCRIBED(LightFlicker)
};
