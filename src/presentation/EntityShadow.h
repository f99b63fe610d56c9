#pragma once
#include "platform/Component.h"

class Sprite;
class SpriteRenderer;

// The shadow that follows a figure.
class EntityShadow : public Component {
    DESCRIBED(EntityShadow)
    FIELD(Handle<class EntityController>, entityController);
    FIELD(Handle<SpriteRenderer>, mySpriteRenderer);
    FIELD(Handle<SpriteRenderer>, myParentsSpriteRenderer);
    FIELD(Handle<Object>, bender);                  // leans it away from the light
    FIELD(Handle<class FakeRimLighting>, fakeRimLighting);
    FIELD(float, waterMod, 1);                      // fainter on water
    FIELD(float, stealthMod, 1);                    // and while its figure sneaks
    FIELD(float, shadowFadeAmount, 1);
    FIELD(float, shadowFadeMultiplier, 1);
    FIELD(float, myHorizontalSkew);                 // how far it leans to the side, and how long it is
    FIELD(float, verticalReScale, 1);
    FIELD(float, bigFactor, 16);                    // half the width of its pictures

    Vec3 GetMyAdjustedPivot(const Sprite& sprite) const;        // how far its feet stand from the middle of the picture
    FIELD(Handle<Object>, playerLight);             // it turns away from this light
    FIELD(bool, makeShadow, true);
};
