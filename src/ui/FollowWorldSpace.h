#pragma once
#include "platform/Component.h"

// Keeps an element of the interface where the map shows a thing of the world, and as large as the map is near.
class FollowWorldSpace : public Component {
    DESCRIBED(FollowWorldSpace)
    FIELD(Handle<Object>, objectToFollow);
    FIELD(float, tweakVar, 1);
    FIELD(float, referenceOrthoSize, 5);            // of the map at which the element has its own size
    void AfterUpdate() override;
};
