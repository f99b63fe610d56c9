#pragma once
#include "platform/Component.h"

class CombatPropController;
class ShadowController;
class SpriteRenderer;

// The shadow of a tree or another thing that stays where it is.
class TreeShadow : public Component {
    DESCRIBED(TreeShadow)
    FIELD(Handle<class PlayerController>, playerController);
    FIELD(Handle<ShadowController>, shadowController);
    FIELD(Handle<class SceneController>, sceneController);
    FIELD(Handle<class ToggleLight>, toggleLight);
    FIELD(Handle<Object>, fakeRimLight);            // shown while the party has a light
    FIELD(Handle<Object>, playerLight);             // the party's light when the shadow was made
    FIELD(Handle<SpriteRenderer>, mySpriteRenderer);
    FIELD(float, myHorizontalSkew, 0.5f);
    FIELD(float, verticalReScale, 1);
    FIELD(Vec3, reScale);
    FIELD(Color, shadowAlpha);
    FIELD(bool, makeShadow);                        // it is in view
    FIELD(bool, makeRimLightShadow, true);
    FIELD(float, myLayerOrder);
    FIELD(Handle<CombatPropController>, cPController);      // the thing, in a battle
    FIELD(float, shadowFadeMultiplier, 1);
    FIELD(float, shadowFadeAmount);
    FIELD(float, inWater, 1);                       // fainter there
    FIELD(float, xFlipper, 1);                      // -1 in a mirrored group
    FIELD(bool, noShadow);
    FIELD(float, intensityFader, 1);                // things that shine at night throw less of a shadow

    Routine AddShadowFade();                        // until shadowFadeMultiplier has become shadowFadeAmount

    void Start() override;
    void BecameVisible() override { makeShadow = true; }
    void BecameInvisible() override { makeShadow = false; }
    void BeforeDrawing() override;

    // Nobody asks for these.
    FIELD(bool, shadowFadingActive);

private:
    void FallFromLight(float strength);
    void FallFromSun();
};
