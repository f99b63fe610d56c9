#pragma once
#include "platform/Component.h"

// Jolts the view when something heavy happens.
class CameraShake : public Component {
    DESCRIBED(CameraShake)
    static void Shake(float duration, float amount);        // a new one ends the last
};
