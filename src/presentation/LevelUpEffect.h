#pragma once
#include "platform/Component.h"

// The burst of light around a hero who has reached a new level: it turns and grows, the larger the faster, and is gone.
class LevelUpEffect : public Component {
    DESCRIBED(LevelUpEffect)
    FIELD(float, startScale);                       // its size now
    FIELD(float, endScale);
    FIELD(float, scaleSpeed, 5);
    FIELD(float, rotateNum);                        // degrees that it turns each frame: soon one
    FIELD(float, rotateSpeed, 2);
    FIELD(bool, increase, true);                    // otherwise it shrinks
    FIELD(bool, destroyOnEnd, true);

    void Start() override;
    void Update() override;
};
