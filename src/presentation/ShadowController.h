#pragma once
#include "platform/Component.h"

// Where the shadows of the scene fall, and how dark they are.
class ShadowController : public Component {
    DESCRIBED(ShadowController)
    void FindLights();                      // the one that now casts the shadows
    FIELD(Handle<Object>, playerLight);
};
