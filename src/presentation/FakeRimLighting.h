#pragma once
#include "platform/Component.h"

// The rim of light around a figure.
class FakeRimLighting : public Component {
    DESCRIBED(FakeRimLighting)
    FIELD(Handle<class SpriteRenderer>, mySpriteRenderer);
    FIELD(Handle<class SpriteMask>, rimMaskRenderer);       // cuts it to the figure's shape
    FIELD(int, userHandOffset);                     // of a weapon: how far in front of its holder it lies
    FIELD(Handle<Object>, playerLight);                     // it lies on the side of this light
    FIELD(float, weaponDistanceMult, 1);
    FIELD(float, bigFactor, 16);                    // half the width of its pictures
    FIELD(Vec2, bigMod);
};
