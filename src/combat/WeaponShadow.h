#pragma once
#include "platform/Component.h"

class SpriteRenderer;

// The shadow of a weapon or shield, or of the far end of a long weapon. It lies where the hand falls on the shadow of the body, and
// leans with that. Its parent is bent to that end; above that stands the thing itself.
class WeaponShadow : public Component {
    DESCRIBED(WeaponShadow)
    FIELD(Handle<class WeaponController>, weaponController);        // one of these two
    FIELD(Handle<class ShieldController>, shieldController);
    FIELD(Handle<class EntityController>, entityController);        // who holds it
    FIELD(Handle<Object>, fakeRimLight);                            // shown by the party's light only
    FIELD(Handle<SpriteRenderer>, mySpriteRenderer);
    FIELD(bool, extensionPiece);
    FIELD(Vec3, arbitraryVec, Vec3{1, 1, 1});                       // in pixels, for weapons that are not held by the middle
    FIELD(bool, makeShadow);                                        // it is in view
    FIELD(float, myHorizontalSkew, 0.5f);
    FIELD(float, verticalReScale, 1);
    FIELD(float, shadowFadeMultiplier, 1);

    Vec3 GetModPosition();                                          // in the world

    void Start() override;
    void BecameVisible() override { makeShadow = true; }
    void BecameInvisible() override { makeShadow = false; }
    void BeforeDrawing() override;

private:
    void FallFromLight(float alpha);
    void FallFromSun();
    void SetAlpha(float alpha);
    void TestBounds();
};
