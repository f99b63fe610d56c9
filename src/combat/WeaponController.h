#pragma once
#include "platform/Component.h"

// A weapon in somebody's hands, as it is seen.
class WeaponController : public Component {
    DESCRIBED(WeaponController)
};
