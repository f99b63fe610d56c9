#pragma once
#include "platform/Component.h"

// What a good night's rest may bring.
class RandomEffectController : public Component {
    DESCRIBED(RandomEffectController)
};
