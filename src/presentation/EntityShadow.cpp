/*
 * Gives a figure a shadow that copies its frame and leans away from the torch or the sun.
 * AfterUpdate reads the frame from the picture's name into the owner's currentAnimationNum, and
 * BeforeDrawing uses that number to choose the shadow's picture. Fall then sets opacity, lean and
 * length, and Lie puts the result at the feet. Opacity is gathered in shadowAlpha and reaches the
 * renderer near the end of BeforeDrawing. Outside battle, coming into view and leaving it switch
 * the component on and off.
 */
#include "presentation/EntityShadow.h"
#include "combat/CombatController.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "platform/NumberText.h"
#include "platform/SpriteRenderer.h"
#include "presentation/DayNightController.h"
#include "presentation/FakeRimLighting.h"
#include "presentation/ShadowController.h"
#include "presentation/ToggleLight.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

DESCRIBE(EntityShadow);

bool EntityShadow::IsBattle() const { return sceneController && sceneController->inCombat; }

// ---- Its life

void EntityShadow::Created() {
    sceneController = SceneController::sceneController;
    FindLights();
}

// The members' shadows turn from the light that goes with the party, others from the torch itself. In a battle that is another one.
void EntityShadow::FindLights() {
    // Leaves playerLight empty; Enabled searches again as long as it is.
    if (!Tracker::ST) return;
    const Tracker& all = **Tracker::ST;
    if (IsBattle() && all.combatTorch) playerLight = all.combatTorch;
    else playerLight = object.name == "Shadow" || !all.torchImage ? all.shadowingLightObj : Handle<Object>(all.torchImage->object);
}

void EntityShadow::Start() {
    // Repeated so that the choice of light follows the scene and the battle state as they are now.
    Created();
    if (!mySpriteRenderer) return;
    shadowAlpha = mySpriteRenderer->color = {0, 0, 0, 0.25f};
    myHorizontalSkew = 0.5f;
    verticalReScale = 1;
    mySpriteRenderer->sortingLayer = "Fences";
    mySpriteRenderer->sortingOrder = 0;
    if (thisShadow) {
        thisShadow->SetLocalPosition({});
        if (myParentsSpriteRenderer && myParentsSpriteRenderer->object.LocalScale().x == -1) thisShadow->SetLocalScale({-1, -1, 0});
    }
    // In a battle the shadow is cast without waiting to come into view.
    if (IsBattle()) makeShadow = true;
    GenerateAnimationNumber();
}

void EntityShadow::BecameVisible() {
    makeShadow = true;
    SetEnabled(true);
}

void EntityShadow::BecameInvisible() {
    // Figures out of view stay at work in a battle, so their frame numbers keep up.
    if (IsBattle()) return;
    makeShadow = false;
    SetEnabled(false);
}

// ---- It moves as its figure does

// The frame stands at the end of the picture's name.
void EntityShadow::GenerateAnimationNumber() {
    if (!entityController || !entityController->mySpriteRenderer || !entityController->mySpriteRenderer->sprite) return;
    EntityController& owner = *entityController;
    std::string_view end = owner.mySpriteRenderer->sprite->name;
    if (end.size() > 4) end.remove_prefix(end.size() - 4);
    end.remove_prefix(end.rfind('_') + 1);
    owner.currentAnimationNum = std::max(ReadWhole(end).value_or(0), 0);
    if (owner.outlinerSpriteRenderer && owner.currentAnimationNum < owner.mySprites.Count()) owner.outlinerSpriteRenderer->sprite = owner.mySprites[owner.currentAnimationNum];
}

void EntityShadow::AfterUpdate() {
    if (!mySpriteRenderer || !entityController) return;
    if (mySpriteRenderer->IsVisible() || IsBattle()) GenerateAnimationNumber();
    const Handle<CombatController> fighter = entityController->combatController;
    if (!IsBattle() || !entityController->inWater || !fighter || !fighter->myFakeLightingRenderer || !fighter->myRimMaskRenderer) return;
    // For a fighter in water, the rim mask follows the body's picture while the fake lighting is
    // not active.
    if (!fighter->myFakeLightingRenderer->object.IsActiveInScene()) fighter->myRimMaskRenderer->sprite = fighter->mySpriteRenderer->sprite;
}

// ---- It falls away from the light

// Shadows on one spot add up to a hole. After a camp the whole party stands there for a moment.
static bool StandsOnLeader(const EntityController& owner) {
    const Handle<Object> leader = Tracker::ST->player;
    // The leader is left out of the test, so one shadow remains on the spot.
    return owner.isHero && leader && &owner.object != leader.OrNull() && Distance(Vec2(owner.object.Position()), Vec2(leader->Position())) < 0.05f;
}

void EntityShadow::BeforeDrawing() {
    if (!mySpriteRenderer || !myParentsSpriteRenderer || !entityController || !shadowBender || !Tracker::ST->shadowController) return;
    const EntityController& owner = *entityController;
    if (owner.currentAnimationNum < owner.mySprites.Count()) mySpriteRenderer->sprite = owner.mySprites[owner.currentAnimationNum];
    if (makeShadow) Fall();
    const bool sleepsWithout = owner.entityState && owner.entityState->sleeping && !owner.entityState->shadowWhileSleeping;
    // Must come after Fall, which writes a new alpha and would undo the zero. Once the reason has
    // passed, the next Fall brings the shadow back.
    if (noShadow || sleepsWithout || (!IsBattle() && StandsOnLeader(owner))) shadowAlpha.a = 0;
    mySpriteRenderer->color = shadowAlpha;
    if (!shape) return;
    shape->sprite = mySpriteRenderer->sprite;
    shape->flipX = mySpriteRenderer->flipX;
}

void EntityShadow::Fall() {
    mySpriteRenderer->flipX = myParentsSpriteRenderer->flipX;
    const DayNightController& clock = Clock();
    const ToggleLight& torch = *Tracker::ST->toggleLight;
    const ShadowController& shadows = *Tracker::ST->shadowController;
    // With all three modifiers at 1 the strength is 0.5, before the share for day or night.
    const float strength = shadowFadeMultiplier * waterMod * stealthMod * 0.5f;
    // Under the ground the hour does not count: the torch decides, and its shadow is not weakened
    // by shadowNightAlpha.
    if (clock.underGround || clock.nightTime) {
        const bool isLit = playerLight && (torch.torchStatus || torch.alternateLightStatus);
        if (isLit) FallFromLight(strength * (clock.underGround ? 1 : shadows.shadowNightAlpha));
        else shadowAlpha.a = 0;
        // A rim that has never been drawn has yet to make itself known.
        if (isLit || clock.underGround || (fakeRimLighting && fakeRimLighting->initialized)) Show(fakeRimLight, isLit);
    } else if (clock.dayTime) {
        shadowAlpha.a = strength * shadows.shadowDayAlpha;
        FallFromSun();
    }
    Lie();
}

void EntityShadow::FallFromLight(float alpha) {
    shadowAlpha.a = alpha;
    // Points from the light to the shadow, so the shadow falls on the far side. The position is
    // read before Lie moves the bender for this frame.
    const Vec3 way = shadowBender->Position() - playerLight->Position(), size = entityController->object.LocalScale();
    myHorizontalSkew = ShadowController::Limited(way.x);
    verticalReScale = ShadowController::Limited(way.y);
    ShadowController::LeanFromLight(*mySpriteRenderer, myHorizontalSkew, verticalReScale);
    // Dividing by the x scale leaves the bender's width at 1 and stretches its height alone: a
    // figure of scale 2, 2 with verticalReScale 1.5 gives 1, 1.5. A scale of 0 skips the division.
    if (size.x != 0) shadowBender->SetLocalScale(Vec3{size.x, size.y * verticalReScale, size.z} / size.x);
}

void EntityShadow::FallFromSun() {
    const ShadowController& sun = *Tracker::ST->shadowController;
    // Lean and length come from the shared ShadowController, so by day figures lean alike,
    // whatever their place.
    myHorizontalSkew = sun.treeMyHorizontalSkew;
    verticalReScale = sun.treeVerticalReScale;
    // Uses the bender's width as it stands before the next line sets it anew; swapping the two
    // would change the lean.
    ShadowController::LeanFromSun(*mySpriteRenderer, shadowBender->LocalScale().x * myHorizontalSkew);
    if (const float size = entityController->object.LocalScale().x; size != 0) shadowBender->SetLocalScale(sun.treeReScale / size);
}

// However it leans, it begins at the feet.
void EntityShadow::Lie() {
    const Vec3 place = entityController->object.Position();
    // growth is what the figure's size exceeds 1 by, and feet the distance from the picture's
    // middle down to its feet.
    const float size = entityController->object.LocalScale().x, growth = std::abs(size) - 1, feet = 0.5f - footHeight;
    // Size 1 gives no lift, size 2 gives 1/4.
    const float lift = growth / (growth * 2 + 2);
    if (thisShadow) thisShadow->SetLocalPosition({myHorizontalSkew * lift, lift, 0});
    // Stretching works from the middle, so a longer shadow must be raised to keep its feet in
    // place. With size 1, footHeight 0.1 and verticalReScale 2 the bender rises by 0.4, and the
    // feet stay 0.4 below the figure's position.
    shadowBender->SetPosition({place.x + myHorizontalSkew * feet, place.y - feet + verticalReScale * feet - growth * feet, 0});
    // Overrides the flip that Fall copied from the parent, so it has to come later.
    if (size < 0) mySpriteRenderer->flipX = true;
}
