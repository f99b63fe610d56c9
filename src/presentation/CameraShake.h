#pragma once
#include "platform/World.h"

// Jolts the view when something heavy happens, and the player's pad with it.
class CameraShake : public Component {
    DESCRIBED(CameraShake)
    static ClassWide<Handle<CameraShake>> shakeInstance;    // the first one

    static void Shake(float duration, float amount);        // a new one ends the last

    void Created() override;
    void Destroyed() override;              // the pad rests, too
private:
    Routine cShake(float duration, float amount);
};
