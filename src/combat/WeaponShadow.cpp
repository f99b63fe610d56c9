/*
 * Casts the shadow of a held thing by leaning its sprite and by scaling and moving its parent.
 * BeforeDrawing runs the whole course while the shadow is in view: it picks torchlight or sun,
 * sets alpha and lean accordingly, then asks GetModPosition where the hand falls on the body's
 * shadow. Fade and position build on the holder's EntityShadow, while the sun's lean comes from
 * the shared ShadowController. The offset of a weapon with a permanent pivot is read from its
 * WeaponController.
 */
#include "combat/WeaponShadow.h"
#include "combat/ShieldController.h"
#include "combat/WeaponController.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "platform/SpriteRenderer.h"
#include "presentation/DayNightController.h"
#include "presentation/EntityShadow.h"
#include "presentation/ShadowController.h"
#include "presentation/ToggleLight.h"
#include "world/EntityController.h"

DESCRIBE(WeaponShadow);

void WeaponShadow::Start() {
    makeShadow = false;
    mySpriteRenderer = Get<SpriteRenderer>();
    mySpriteRenderer->color.a = 0.25f;
    mySpriteRenderer->sortingLayer = "Fences";
    mySpriteRenderer->sortingOrder = 0;
    myHorizontalSkew = 0.5f;
    verticalReScale = 1;
}

void WeaponShadow::SetAlpha(float alpha) { mySpriteRenderer->color.a = alpha; }

void WeaponShadow::BeforeDrawing() {
    if (!mySpriteRenderer || !entityController || !entityController->entityShadows) return;
    const EntityShadow& body = *entityController->entityShadows;
    // Copied before the visibility test, so the field stays current even out of view.
    shadowFadeMultiplier = body.shadowFadeMultiplier;
    if (!makeShadow) return;
    const DayNightController& clock = Clock();
    const ToggleLight& torch = *Tracker::ST->toggleLight;
    const float strength = shadowFadeMultiplier * body.waterMod * body.stealthMod * 0.5f;           // no darker than the body's
    // Being under ground outranks the hour: a cave at noon is still lit by torch. There the night
    // alpha is left out, and without any light the shadow gets alpha 0.
    if (clock.underGround || clock.nightTime) {
        const bool isLit = torch.torchStatus || torch.alternateLightStatus;
        Show(fakeRimLight, isLit);
        if (isLit) FallFromLight(strength * (clock.underGround ? 1 : Tracker::ST->shadowController->shadowNightAlpha));
        else SetAlpha(0);
        mySpriteRenderer->flipX = entityController->mySpriteRenderer->flipX;
    } else if (clock.dayTime) {
        Show(fakeRimLight, false);
        SetAlpha(strength * Tracker::ST->shadowController->shadowDayAlpha);
        FallFromSun();
    } else return;
    // An extension piece takes its alpha and lean here, but leaves its parent's position alone.
    if (!extensionPiece) object.Parent()->SetPosition(GetModPosition());
}

void WeaponShadow::FallFromLight(float alpha) {
    SetAlpha(alpha);
    const EntityShadow& body = *entityController->entityShadows;
    myHorizontalSkew = body.myHorizontalSkew;
    verticalReScale = body.verticalReScale;
    ShadowController::LeanFromLight(*mySpriteRenderer, myHorizontalSkew, verticalReScale);
    // Starts from the holder's size, not the parent's own, so the flattening does not pile up:
    // height 1.2 at a rescale of 0.5 gives 0.6 every frame.
    const Vec3 size = entityController->object.LocalScale();
    object.Parent()->SetLocalScale({size.x, size.y * verticalReScale, size.z});
}

void WeaponShadow::FallFromSun() {
    const ShadowController& sun = *Tracker::ST->shadowController;
    myHorizontalSkew = sun.treeMyHorizontalSkew;
    verticalReScale = sun.treeVerticalReScale;
    ShadowController::LeanFromSun(*mySpriteRenderer, object.Parent()->LocalScale().x * myHorizontalSkew);
    object.Parent()->SetLocalScale(sun.treeReScale);
}

Vec3 WeaponShadow::GetModPosition() {
    const EntityShadow& body = *entityController->entityShadows;
    const List<Ref<Sprite>>& frames = entityController->mySprites;
    // Shields look up the hand framesToMask further on in the holder's sprites. A frame past the
    // end falls back to the middle of a tile.
    const int frame = entityController->mySpriteRenderer->sprite->frame + (shieldController ? HeldThing::framesToMask : 0);
    Vec2 hand = frame < frames.Count() ? frames[frame]->pivot : Vec2{pixelsPerUnit / 2, pixelsPerUnit / 2};
    if (weaponController && weaponController->permanentPivot) {
        const Vec3 offset = weaponController->myOffset;
        const float side = weaponController->mySpriteRenderer->flipX ? -offset.x : offset.x;
        // myOffset is in units while the hand is in pixels, hence the factor; arbitraryVec is in
        // pixels already.
        hand += Vec2{arbitraryVec.x + side * pixelsPerUnit, arbitraryVec.y + offset.y * pixelsPerUnit};
    }
    const auto share = [](float pixels) { return Clamp((pixelsPerUnit - pixels) / pixelsPerUnit, 0.f, 1.f); };
    const float across = share(hand.x), down = share(hand.y);
    // The higher the hand, the further the skew carries it. With the hand a quarter across and
    // three quarters up, unflipped, skew 0.4 and rescale 0.5 give x = 0.3 - 0.5 + 0.25 = 0.05 and
    // y = 0.375 - 0.5 = -0.125, in the holder's own space.
    const Vec3 place{body.myHorizontalSkew * (1 - down) - 0.5f + (mySpriteRenderer->flipX ? across : 1 - across), body.verticalReScale * (1 - down) - 0.5f, 1};
    if (weaponController) TestBounds();
    return entityController->object.ToWorld(place);
}

// The far end of a long weapon that points into the ground throws a smaller shadow.
void WeaponShadow::TestBounds() {
    const WeaponController& weapon = *weaponController;
    if (!weapon.extensionPiece1Renderer || !weapon.extensionShadow) return;
    const float lowest = weapon.object.LocalPosition().y + weapon.extensionPiece1Renderer->sprite->Bounds().low.y;
    // Shrinks by 1.5 for each unit below -0.5: a lowest point of -0.7 gives a size of 0.7.
    const float size = 1 - 1.5f * (std::abs(lowest) - 0.5f);
    if (lowest < -0.5f) weapon.extensionShadow->object.SetLocalScale({size, size, 1});
}
