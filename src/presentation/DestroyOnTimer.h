#pragma once
#include "platform/Component.h"

class SceneBase;

// Takes a creature that fled out of the scene for good, a while later.
class DestroyOnTimer : public Component {
    DESCRIBED(DestroyOnTimer)
    FIELD(float, destroyTime);                      // seconds left
    FIELD(Ref<SceneBase>, thisScene);               // the record that remembers the creature

    void Created() override;
    void Update() override;
};
