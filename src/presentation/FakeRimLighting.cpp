/*
 * Keeps a copy of the current picture of a figure, weapon or shield, shifts it a little away from
 * the light and colours it at night or under ground. Start sets it up and hands its renderers to
 * the combat controllers. From then on AfterUpdate reads the position of the light and runs the
 * steps that copy the picture, move it, colour it and align the mask. Their order counts, as the
 * mask takes over the flip that was copied just before.
 */
#include "presentation/FakeRimLighting.h"
#include "combat/CombatController.h"
#include "combat/ShieldController.h"
#include "combat/WeaponController.h"
#include "combat/WeaponShadow.h"
#include "core/Services.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/DayNightController.h"
#include "presentation/EntityShadow.h"
#include "presentation/ShadowController.h"
#include "rules/EntityStats.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

DESCRIBE(FakeRimLighting);

constexpr float brightest = 0.75f;

// False as well where the figure or its stats are missing, as with a held thing.
bool FakeRimLighting::IsLarge() const { return entityController && entityController->entityStats && entityController->entityStats->pixel64; }

// A light below the figure hardly reaches its edges.
float FakeRimLighting::StrengthFrom(float lightY) const {
    // The border lies a quarter unit below the mover. A light up to 0.125 under it still gives the
    // full 0.75, one 0.3 under it gives 0.4, and from 0.5 on nothing is left.
    const float lowest = myMoverEntity->Position().y - 0.25f;
    return lightY < lowest ? Clamp((lightY - lowest) * 2 + 1, 0.f, brightest) : brightest;
}

void FakeRimLighting::Enabled() {
    Link();
    if (!CanShine()) return;
    object.SetLocalPosition({});
    // Back to the resting place first: the way to the light is measured from here, and the last
    // offset would otherwise be counted in.
    myMoverEntity->SetLocalPosition({});
    angleDifference = StartOf(Vec2(playerLightPos - myMoverEntity->Position()), 0.25f, 0.05f, 0.005f);
    shadowPosition = {Clamp(angleDifference.x, -0.125f, 0.125f), Clamp(angleDifference.y, -0.1f, 0.1f), -1};
    shadowAlpha = LightColor(StrengthFrom(playerLightPos.y));
    if (weaponShadow) object.SetPosition(myParentEntity->Position() + shadowPosition);
    // Jumps straight to its offset; MoveFromLight glides on from there.
    myMoverEntity->SetLocalPosition(shadowPosition);
}

void FakeRimLighting::Start() {
    Link();
    if (!CanShine()) return;
    object.SetLocalPosition({});
    object.SetLocalScale({1, 1, 1});
    myMoverEntity->SetLocalPosition({});
    // Has to be settled before the lines below, since IsHeld decides about distance, layer and
    // order. A secondary lighter is not marked here, even if its parent is a weapon or shield.
    if (!secondaryLighter && (myParentEntity->Get<WeaponController>() || myParentEntity->Get<ShieldController>())) weaponShadow = true;
    mySpriteRenderer->color = LightColor(0);        // it fades in
    if (IsHeld()) {
        // Lowers the sideways limit in MoveFromLight from 0.125 to about 0.03, and the gliding
        // speed from 1.75 to 0.75.
        weaponDistanceMult = 0.25f;
        mySpriteRenderer->sortingLayer = "Characters";
    }
    // Added to the goal in MoveFromLight, so a large figure's rim lies 0.075 lower wherever the
    // light is.
    if (IsLarge()) bigMod.y = -0.075f;
    if (entityController && entityController->entityShadows) entityController->entityShadows->fakeRimLighting = *this;
    // A figure without pictures gives nothing to copy, so it is switched off before a combat
    // controller gets hold of its renderers.
    if (!IsHeld() && entityController && entityController->mySprites.IsEmpty()) { object.SetActive(false); return; }
    TellHolder();
    StandAbove();
    if (noRimLight) {
        mySpriteRenderer->color.a = 0;
        myMoverEntity->SetActive(false);
    }
    mySpriteRenderer->flipX = myParentsSpriteRenderer->flipX;
    if (rimMaskRenderer) rimMaskRenderer->sprite = mySpriteRenderer->sprite;
}

// Looks in two places. A fighter is found on the thing that shows the picture; the holder of a
// weapon or shield is found one step above the parent entity, and may be missing. The weapon or
// shield found on the way is kept, because CopyPicture needs it later.
void FakeRimLighting::TellHolder() {
    const Object& thing = myParentsSpriteRenderer->object;
    if (const Handle<CombatController> fighter = thing.Get<CombatController>()) {
        fighter->myFakeLightingRenderer = mySpriteRenderer;
        fighter->myRimMaskRenderer = rimMaskRenderer;
    }
    weaponController = thing.Get<WeaponController>();
    if (!weaponController) shieldController = thing.Get<ShieldController>();
    const Handle<CombatController> holder = myParentEntity->Parent() ? myParentEntity->Parent()->Get<CombatController>() : nullptr;
    if (!holder) return;
    if (weaponController) {
        holder->myWeaponFakeLightingRenderer = mySpriteRenderer;
        holder->myWeaponRimMaskRenderer = rimMaskRenderer;
    } else if (shieldController) {
        holder->myShieldFakeLightingRenderer = mySpriteRenderer;
        holder->myShieldRimMaskRenderer = rimMaskRenderer;
    }
}

// ---- Every frame

void FakeRimLighting::AfterUpdate() {
    if (!CanShine()) return;
    StandAbove();
    // Without makeShadow the rest runs only during a fight, but the sorting above is kept up
    // either way.
    if (!makeShadow && !(sceneController && sceneController->inCombat)) return;
    // Searches only while no light is known. If none turns up, the last known position stays in
    // use.
    if (!shadowController->playerLight) shadowController->FindLights();
    if (shadowController->playerLight) playerLightPos = shadowController->playerLight->Position();
    // The player is left out: whether his rim is enabled does not depend on the renderer it
    // copies.
    if (myParentEntity->name != "Player") mySpriteRenderer->SetEnabled(myParentsSpriteRenderer->IsEnabled());
    CopyPicture();
    MoveFromLight();
    Shine();
    PlaceMask();
    initialized = true;
    // Holds for one full pass only, in which place and colour jump to their goals.
    instant = false;
}

void FakeRimLighting::StandAbove() {
    // The bool counts as 1, so a held thing's rim lies one step above its picture, while a
    // figure's shares its order. With the picture at 10, a held rim gets 11 and its mask reaches
    // from 11 to 13.
    const int order = myParentsSpriteRenderer->sortingOrder + IsHeld();
    mySpriteRenderer->sortingOrder = order;
    if (!rimMaskRenderer) return;
    rimMaskRenderer->frontLayer = rimMaskRenderer->backLayer = mySpriteRenderer->sortingLayer;
    rimMaskRenderer->backOrder = order;
    rimMaskRenderer->frontOrder = order + 2;
}

void FakeRimLighting::CopyPicture() {
    if (extensionShadow) {
        if (weaponController && weaponController->extensionPiece1Renderer) mySpriteRenderer->sprite = weaponController->extensionPiece1Renderer->sprite;
    } else if (weaponShadow) {
        // An enabled weapon goes before an enabled shield. With neither the handle is empty, and
        // the picture copied last stays.
        const Handle<HeldThing> thing = weaponController && weaponController->IsEnabled() ? Handle<HeldThing>(*weaponController)
                                      : shieldController && shieldController->IsEnabled() ? Handle<HeldThing>(*shieldController) : Handle<HeldThing>();
        if (thing && thing->weaponShadow && thing->weaponShadow->mySpriteRenderer) mySpriteRenderer->sprite = thing->weaponShadow->mySpriteRenderer->sprite;
    } else if (entityController && entityController->currentAnimationNum < entityController->mySprites.Count())
        mySpriteRenderer->sprite = entityController->mySprites[entityController->currentAnimationNum];
    mySpriteRenderer->flipX = myParentsSpriteRenderer->flipX;
    if (rimMaskRenderer) rimMaskRenderer->sprite = mySpriteRenderer->sprite;
}

void FakeRimLighting::MoveFromLight() {
    const Vec3 place = myParentEntity->Position();
    // The negative factors turn the way to the light into a way from it. A light 0.2 to the right
    // gives -0.1 to the side, and from 0.25 on the limit of 0.125 holds. For the height, the light
    // counts as 0.15 higher than it is.
    angleDifference = {(playerLightPos.x - place.x) * -0.5f, (playerLightPos.y + 0.15f - place.y) / -3};
    const float side = myParentsSpriteRenderer->object.LocalScale().x >= 0 ? weaponDistanceMult : -weaponDistanceMult;
    shadowPosition = {side * Clamp(angleDifference.x, -0.125f, 0.125f), weaponDistanceMult * Clamp(angleDifference.y, -0.075f, 0.075f), -1};
    const Vec3 goal = shadowPosition + Vec3(bigMod);
    const float speed = Clamp(weaponDistanceMult * 2 - 0.25f, 0.75f, 5.f);
    myMoverEntity->SetLocalPosition(instant ? goal : MoveTowards(myMoverEntity->LocalPosition(), goal, Time::frame * speed));
}

// By day, under the sky, nothing of it is seen.
void FakeRimLighting::Shine() {
    const DayNightController& clock = Clock();
    const bool isDark = clock.underGround || !clock.dayTime;
    // With a light high enough and shadowNightAlpha at 0.2 this gives 0.75 * 0.2 * 2.5 = 0.375. By
    // day above ground, or with noRimLight, the factor is 0.
    float alpha = StrengthFrom(playerLightPos.y) * (isDark && !noRimLight ? shadowController->shadowNightAlpha * 2.5f : 0);
    // Comes before the limit below, so that no stealthMod can lift the alpha above 0.75.
    if (!IsHeld() && entityController && entityController->entityShadows) alpha *= entityController->entityShadows->stealthMod;
    shadowAlpha = LightColor(Clamp(alpha, 0.f, brightest));
    if (instant) mySpriteRenderer->color = shadowAlpha;
    else ShineTowards(0.2f);
}

// However large the figure is: all its pictures are held at the same point.
void FakeRimLighting::PlaceMask() {
    if (!rimMask) return;
    rimMask->SetLocalScale({mySpriteRenderer->flipX ? -1.f : 1.f, 1, 1});
    // A world position, set anew each time, so the shift given to the mover does not carry the
    // mask along.
    rimMask->SetPosition(myParentEntity->Position());
}

Routine FakeRimLighting::FadeSprite(Handle<SpriteRenderer> myRenderer, float speed, float startingFade, float amountToFadeTo) {
    // Read once, so the renderer must exist at the call. Only the alpha changes afterwards, and a
    // tint that others set during the fade is overwritten.
    const Color color = myRenderer->color;
    // The renderer is asked for again after each wait, as it may be gone by then.
    while (startingFade != amountToFadeTo && myRenderer) {
        Log::Line("Fading: ", startingFade);
        startingFade = MoveTowards(startingFade, amountToFadeTo, speed * Time::frame);
        myRenderer->color = color.WithAlpha(startingFade);
        co_await Seconds(0.01f);
    }
}
