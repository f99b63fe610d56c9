#pragma once
#include "presentation/RimLighting.h"

// The rim of light around a tree, or around a thing in a battle.
class FakeRimLightingInanimate : public RimLighting {
    DESCRIBED(FakeRimLightingInanimate, RimLighting)
    FIELD(Ref<class Sprite>, masterSprite);         // the picture that it copies
    FIELD(bool, parentSpriteInsteadOfMask);         // that of the mask, not that of the thing
    FIELD(Handle<class TreeShadow>, treeShadow);    // shows and hides it
    FIELD(float, amIFlipped, 1);

    void Enabled() override { Link(); InitializeShadowColor(); }
    void Start() override;
    void Update() override;
    void InitializeShadowColor();                   // puts it where it belongs at once

    // Nobody asks for these.
    FIELD(bool, enabledOnceAlready);

private:
    bool IsMirrored() const;
    float Aim();                                    // also tells how bright it is
    float Fader() const;
};
