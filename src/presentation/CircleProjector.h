#pragma once
#include "platform/Component.h"

// A ring on the ground that shows how far something reaches. It lies flat in space: turn its object by 90 degrees about x to see
// it from above.
class CircleProjector : public Component {
    DESCRIBED(CircleProjector)
    FIELD(Color, thisColor);
    FIELD(float, radius, 1);
    FIELD(int, numSegments, 128);
    FIELD(float, width, 0.1f);
    void DoRenderer();                              // after a change
    void Start() override { DoRenderer(); }
};
