#pragma once
#include "platform/Component.h"

class SceneController;
class Sprite;
class SpriteMask;
class SpriteRenderer;

// The shadow of a figure. It moves with it and leans away from the sun, or from the light of the party.
class EntityShadow : public Component {
    DESCRIBED(EntityShadow)
    FIELD(Handle<SceneController>, sceneController);
    NEEDED(Handle<class EntityController>, entityController);       // whose shadow it is
    NEEDED(Handle<Object>, shadowBender);           // stretched and moved; the shadow's picture lies below it
    NEEDED(Handle<Object>, thisShadow);             // the picture
    FIELD(Handle<Object>, playerLight);             // it turns away from this light
    NEEDED(Handle<SpriteRenderer>, mySpriteRenderer);
    NEEDED(Handle<SpriteRenderer>, myParentsSpriteRenderer);
    FIELD(Handle<SpriteMask>, shape);               // its own: what the figure holds does not darken the same ground twice
    FIELD(float, footHeight);                       // how far the feet stand above the lower edge of the pictures
    FIELD(Handle<Object>, fakeRimLight);            // shown while the party has a light
    FIELD(Handle<class FakeRimLighting>, fakeRimLighting);
    FIELD(Color, shadowAlpha, Color{0, 0, 0, 0.25f});
    FIELD(float, myHorizontalSkew, 0.5f);           // how far it leans to the side, and how long it is
    FIELD(float, verticalReScale, 1);
    FIELD(bool, makeShadow);                        // it is in view, or there is a battle
    FIELD(float, shadowFadeMultiplier, 1);
    FIELD(float, shadowFadeAmount, 1);
    FIELD(float, stealthMod, 1);                    // fainter while its figure sneaks
    FIELD(float, waterMod, 1);                      // and on water
    FIELD(bool, noShadow);

    void GenerateAnimationNumber();                 // tells its owner which frame it shows
    void FindLights();

    void Created() override;
    void Enabled() override { if (!playerLight) FindLights(); }
    void Start() override;
    void AfterUpdate() override;
    void BecameVisible() override;
    void BecameInvisible() override;
    void BeforeDrawing() override;

private:
    bool IsBattle() const;
    void Fall();
    void FallFromLight(float alpha);
    void FallFromSun();
    void Lie();
};
