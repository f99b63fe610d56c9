#pragma once
#include "platform/Component.h"

// Sharpens weapons.
class SharpenController : public Component {
    DESCRIBED(SharpenController)
};
