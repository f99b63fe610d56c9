/*
 * Gives a thing a rim of light from a picture and sorting that are copied once, in Start;
 * afterwards only offset and colour follow the light. Aim works out both, leaving the offset in a
 * field and returning the strength. InitializeShadowColor applies them at once when the object is
 * enabled, while Update glides towards them, and both do nothing until a light is known.
 */
#include "presentation/FakeRimLightingInanimate.h"
#include "combat/CombatPropController.h"
#include "core/Tracker.h"
#include "platform/Camera.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/ShadowController.h"
#include "presentation/TreeShadow.h"
#include "ui/UIController.h"

DESCRIBE(FakeRimLightingInanimate);

constexpr float brightest = 0.75f;

// True for exactly -1, not for other negative scales.
bool FakeRimLightingInanimate::IsMirrored() const { return myParentsSpriteRenderer->object.LocalScale().x == -1; }
float FakeRimLightingInanimate::Fader() const { return treeShadow ? treeShadow->intensityFader : 1; }

void FakeRimLightingInanimate::Start() {
    if (!CanShine()) return;
    const Object& thing = myParentsSpriteRenderer->object;
    const Handle<CombatPropController> prop = treeShadow ? treeShadow->cPController : nullptr;
    // The scale itself is kept, not just its sign: Update multiplies the sideways offset by it.
    // For a prop it is read from the thing's parent, if there is one.
    amIFlipped = prop && thing.Parent() ? thing.Parent()->LocalScale().x : thing.LocalScale().x;
    object.SetLocalPosition({});
    object.SetLocalScale({IsMirrored() ? -1.f : 1.f, 1, 1});
    masterSprite = parentSpriteInsteadOfMask && rimMaskRenderer ? rimMaskRenderer->sprite : myParentsSpriteRenderer->sprite;
    mySpriteRenderer->sprite = masterSprite;
    FindLights();
    enabledOnceAlready = true;
    // Start goes on after this, so the sorting is already right when the object is switched on
    // later.
    if (treeShadow && !treeShadow->makeRimLightShadow) object.SetActive(false);
    // Stands before the sorting is read below, so that a change the prop makes to it is taken
    // over.
    if (prop) {
        prop->CheckTileType(prop->object.Position() - Vec3(0, 0.45f));
        prop->SetLayerRanges();
    }
    mySpriteRenderer->sortingLayer = myParentsSpriteRenderer->sortingLayer;
    mySpriteRenderer->sortingOrder = myParentsSpriteRenderer->Order();
    if (!rimMaskRenderer) return;
    rimMaskRenderer->frontLayer = rimMaskRenderer->backLayer = mySpriteRenderer->sortingLayer;
    // With the copy at order 10 the mask reaches from 9 to 13.
    rimMaskRenderer->frontOrder = mySpriteRenderer->sortingOrder + 3;
    rimMaskRenderer->backOrder = mySpriteRenderer->sortingOrder - 1;
}

// A light well above shines on the edges from anywhere, one below only from the side.
float FakeRimLightingInanimate::Aim() {
    const Vec2 way(playerLight->Position() - myMoverEntity->Position());
    angleDifference = StartOf(way, 2.25f, 0.05f, 0.025f);
    // Callers read this field after the call, so Aim has to run before they place the mover.
    shadowPosition = {Clamp(angleDifference.x, -0.25f, 0.25f), Clamp(angleDifference.y, -0.1f, 0.1f), -1};
    if (IsMirrored()) shadowPosition.x = -shadowPosition.x;
    if (way.y >= 1) return brightest;
    const float side = std::abs(way.x);
    // From 2 units to the side on, the strength grows with the distance: 2 gives 0.33, 4 gives
    // 0.66, and about 4.55 reaches the limit of 0.75.
    return side < 2 ? Clamp((way.y - 5) * 2 + 1, 0.f, brightest) : std::min(side * 0.165f, brightest);
}

void FakeRimLightingInanimate::InitializeShadowColor() {
    if (!CanShine() || !playerLight) return;
    const float alpha = Aim();
    myMoverEntity->SetLocalPosition(shadowPosition);
    mySpriteRenderer->color = shadowAlpha = LightColor(alpha * shadowController->shadowNightAlpha * 2.5f * Fader());
}

void FakeRimLightingInanimate::Update() {
    if (!CanShine() || !playerLight) return;
    const Handle<UIController> shown = Tracker::ST->uiController;
    // Hidden while the map camera is on, and that even without makeShadow, which is only asked
    // afterwards.
    mySpriteRenderer->SetEnabled(!(shown && shown->mapCamera && shown->mapCamera->object.IsActiveInScene()));
    if (!makeShadow) return;
    const float alpha = Aim();
    shadowPosition.x *= amIFlipped;
    // Cuts off any upward shift, which leaves -0.1 to 0 for the height.
    shadowPosition.y = std::min(shadowPosition.y, 0.f);
    myMoverEntity->SetLocalPosition(MoveTowards(myMoverEntity->LocalPosition(), shadowPosition, Time::frame * 0.75f));
    // The limit comes before the fader, so a tree faded to one half reaches 0.375 at most.
    shadowAlpha = LightColor(Clamp(alpha * shadowController->shadowNightAlpha * 2.5f, 0.f, brightest) * Fader());
    ShineTowards(0.05f);
}
