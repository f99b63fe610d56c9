#pragma once
#include "platform/Component.h"

class SceneController;
class ShadowController;
class SpriteMask;
class SpriteRenderer;

// A rim of light on the side of a thing that faces the party's light. It is a copy of the thing's picture, moved a little away from the
// light and cut to the thing's shape: where the copy has left that shape, it shines. The copy's object lies below the mover, that below the thing.
class RimLighting : public Component {
    DESCRIBED(RimLighting)
    FIELD(Handle<SpriteRenderer>, mySpriteRenderer);                // the copy
    FIELD(Handle<SpriteRenderer>, myParentsSpriteRenderer);         // the thing
    FIELD(Handle<SpriteMask>, rimMaskRenderer);                     // cuts the copy to its shape
    FIELD(Handle<Object>, myParentEntity);
    FIELD(Handle<Object>, myMoverEntity);
    FIELD(Handle<SceneController>, sceneController);
    FIELD(Handle<ShadowController>, shadowController);
    FIELD(Handle<Object>, playerLight);
    FIELD(bool, makeShadow);                                        // it is in view
    FIELD(Vec3, shadowPosition);                                    // where the mover goes
    FIELD(Color, shadowAlpha, Color{0, 0, 0, 0});                   // and the colour that the copy takes on
    FIELD(Vec2, angleDifference);                                   // the way from the light, before it is limited

    void FindLights();
    void Created() override;
    void BecameVisible() override { makeShadow = true; }
    void BecameInvisible() override { makeShadow = false; }

protected:
    void Link();
    bool CanShine() const { return mySpriteRenderer && myParentsSpriteRenderer && myParentEntity && myMoverEntity && shadowController; }
    static Color LightColor(float alpha);
    void ShineTowards(float quickest);          // nears its colour by waves, at most by this part a frame
    static Vec2 StartOf(Vec2 wayToLight, float near, float far, float rise);    // where a rim begins that has just appeared
};
