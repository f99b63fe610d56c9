#pragma once
#include "presentation/RimLighting.h"

// The rim of light around a figure, or around what it holds.
class FakeRimLighting : public RimLighting {
    DESCRIBED(FakeRimLighting, RimLighting)
    FIELD(Handle<class EntityController>, entityController);        // the figure; weapons and shields have none
    FIELD(Handle<class WeaponController>, weaponController);
    FIELD(Handle<class ShieldController>, shieldController);
    FIELD(Vec3, playerLightPos);
    FIELD(Handle<Object>, rimMask);
    FIELD(bool, weaponShadow);                      // it lies on a weapon or shield
    FIELD(bool, extensionShadow);                   // on the far end of a long weapon
    FIELD(Vec2, bigMod);
    FIELD(float, weaponDistanceMult, 1);            // how far it moves away from the light
    FIELD(bool, noRimLight);
    FIELD(bool, secondaryLighter);                  // another one on the same figure
    FIELD(bool, initialized);                       // it has been in its place
    FIELD(bool, instant);                           // the next frame puts it there at once

    void Enabled() override;
    void Start() override;
    void AfterUpdate() override;

    // Nobody asks for these.
    FIELD(int, userHandOffset);                     // of a weapon: how far in front of its holder it lies
    Routine FadeSprite(Handle<SpriteRenderer> myRenderer, float speed, float startingFade, float amountToFadeTo);

private:
    bool IsHeld() const { return weaponShadow || extensionShadow; }
    bool IsLarge() const;
    float StrengthFrom(float lightY) const;
    void TellHolder();
    void StandAbove();
    void CopyPicture();
    void MoveFromLight();
    void Shine();
    void PlaceMask();
};
