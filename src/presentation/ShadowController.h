#pragma once
#include "platform/Component.h"

// Where the shadows of the scene fall, and how dark they are.
class ShadowController : public Component {
    DESCRIBED(ShadowController)
    void FindLights();                      // the one that now casts the shadows
    FIELD(Handle<Object>, playerLight);

    // By day: how far the shadows of all but houses lean, and how long they are
    FIELD(float, treeMyHorizontalSkew, 0.5f);
    FIELD(float, treeVerticalReScale, 1);
    FIELD(Vec3, treeReScale, Vec3{1, 1, 1});
    FIELD(float, shadowDayAlpha);
    FIELD(float, shadowNightAlpha);
};
