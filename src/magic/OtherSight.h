#pragma once
#include "platform/Component.h"

// Beside a camera: the world as ghosts see it, as places look that were robbed of their light, as eyes see that need none, and in a glare. Spells
// and talents say so in the material of the light; while they do, the finished picture passes through that.
class OtherSight : public Component {
    DESCRIBED(OtherSight)
    void AfterUpdate() override;
};
