#pragma once
#include "combat/HeldThing.h"

// A weapon in somebody's hands, as it is seen, and what it does. A torch is a light, too.
class WeaponController : public HeldThing {
    DESCRIBED(WeaponController, HeldThing)
    FIELD(float, minDamage);
    FIELD(float, maxDamage);
    FIELD(float, modMinDamage);                                     // what the item's bonuses add to its damage
    FIELD(float, modMaxDamage);
    FIELD(float, secondaryMinDamage);                               // of its fire, frost or poison
    FIELD(float, secondaryMaxDamage);
    FIELD(float, weaponMinRange, 1);                                // in tiles
    FIELD(float, weaponMaxRange);
    FIELD(List<Ref<class Clip>>, mySwing, newList);
    FIELD(List<Ref<Clip>>, myBigSwing, newList);                    // in the hands of the big
    FIELD(List<Ref<Clip>>, myHit, newList);                         // what its blows sound like; none: by its kind of damage

    FIELD(Handle<class FakeRimLighting>, weaponFakeRimLighting);
    FIELD(Handle<FakeRimLighting>, extensionFakeRimLighting);
    FIELD(Handle<SpriteRenderer>, outlinerRenderer);
    FIELD(Handle<Object>, extensionPiece1);                         // the far end of a long one
    FIELD(Handle<SpriteRenderer>, extensionPiece1Renderer);
    FIELD(Handle<WeaponShadow>, extensionShadow);
    FIELD(int, negativeScaler, 1);                                  // -1: mirrored
    FIELD(bool, permanentPivot);                                    // its picture is not held by the middle, but moved by `pPivot`
    FIELD(Vec2, pPivot);

    FIELD(bool, torchWeapon);
    FIELD(Handle<Object>, torchStack);                              // the arena's torch, while it burns in this one's place
    FIELD(Handle<Object>, torchFlame);
    FIELD(Handle<SpriteRenderer>, torchSpriteRenderer);
    FIELD(Handle<class ParticleSystem>, particleRenderer);
    FIELD(Vec3, playerLightOffset, Vec3{0, -1, 0});                 // from the flame to the light that the party sees by

    void CalculateWeaponDamage(const class ItemBase& item);
    void ShowExtension(int number);
    void Hide();                                                    // bare hands
    bool TorchCheck();                                              // lights a torch that came into the battle; false: it is none, or burns already
    void DestroyTorch();

    void Start() override;
    void AfterUpdate() override;

protected:
    Sheets WhereSheetsAre() const override { return {"Weapons/", "long_sword_1"}; }

private:
    void CoverWithBody();
    void CalculatePermanentPivot();
    void CarryFlame();
};
