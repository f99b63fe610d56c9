/*
 * Fades, leans and stretches the shadow of a standing thing before it is drawn: away from the
 * party's light at night or underground, with the sun by day. The visibility callbacks switch
 * makeShadow, without which BeforeDrawing does nothing. One of the two Fall methods sets the
 * shape, while the strength gathers in shadowAlpha and reaches the renderer at the end.
 * AddShadowFade changes one factor of that strength over several frames.
 */
#include "presentation/TreeShadow.h"
#include "combat/CombatPropController.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PlayerController.h"
#include "platform/Log.h"
#include "platform/Meanwhile.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/CameraController.h"
#include "presentation/DayNightController.h"
#include "presentation/ShadowController.h"
#include "presentation/ToggleLight.h"
#include "world/SceneController.h"

DESCRIBE(TreeShadow, AddShadowFade);

void TreeShadow::Start() {
    const Tracker& all = **Tracker::ST;
    makeShadow = false;
    playerController = all.playerController;
    sceneController = SceneController::sceneController;
    toggleLight = all.toggleLight;
    shadowController = all.shadowController;
    if (shadowController) playerLight = shadowController->playerLight;
    if (!mySpriteRenderer) return;
    mySpriteRenderer->color.a = 0.25f;
    shadowAlpha = mySpriteRenderer->color;
    myHorizontalSkew = 0.5f;
    verticalReScale = 1;
    // In a battle the shadow sorts one above its thing's own order. Elsewhere height decides: y =
    // 2 gives -200 and y = -1 gives 100, so what stands lower gets the higher order.
    myLayerOrder = cPController ? cPController->myLayerOrder + 1 : HalfEven(object.Position().y * -100);
    mySpriteRenderer->sortingOrder = int(myLayerOrder);
    mySpriteRenderer->sortingLayer = cPController && cPController->overlapTops ? "Tops" : "Characters";
    if (cPController) {
        cPController->SetLayerRanges();
        if (cPController->inWater) inWater = 0.1f;
        const List<Handle<SpriteRenderer>>& parts = cPController->mySpriteRenderers;
        if (!parts.IsEmpty() && parts[0] && (parts[0]->sortingLayer == "NightEffect" || parts[0]->sortingLayer == "TopNightEffect")) intensityFader = 0.5f;
    }
    const Handle<Object> thing = object.Parent();
    if (thing && thing->Parent()) xFlipper = thing->Parent()->LocalScale().x;
    if (all.cameraController) object.SetPosition(object.Position() + Vec3(0, all.cameraController->aspectRatio * 0.01f));
}

void TreeShadow::BeforeDrawing() {
    if (!makeShadow || !mySpriteRenderer || !shadowController || !toggleLight || !object.Parent()) return;
    const DayNightController& clock = Clock();
    // The fader counts three times: 0.5 leaves an eighth of the strength, and in water, at 0.1,
    // only 0.0125 of it.
    const float strength = shadowFadeMultiplier * inWater * intensityFader * intensityFader * intensityFader;
    // Being underground goes before the hour, so the sun throws no shadow there even by day. When
    // neither branch applies, the last shadowAlpha stays.
    if (clock.underGround || clock.nightTime) {
        const bool isLit = playerLight && (toggleLight->torchStatus || toggleLight->alternateLightStatus);
        if (!isLit || makeRimLightShadow) Show(fakeRimLight, isLit);
        // Underground the strength is a fixed half; at night the ShadowController sets it. Without
        // a light only the alpha drops to 0, and the shape stays as it last was.
        if (isLit) FallFromLight(strength * (clock.underGround ? 0.5f : shadowController->shadowNightAlpha));
        else shadowAlpha.a = 0;
    } else if (clock.dayTime) {
        Show(fakeRimLight, false);
        shadowAlpha.a = strength * shadowController->shadowDayAlpha;
        FallFromSun();
    }
    // Has to come after both branches, since each of them sets the alpha anew.
    if (noShadow) shadowAlpha.a = 0;
    mySpriteRenderer->color = shadowAlpha;
}

// To the side it leans away from the light itself; how long it is, the leader's feet say.
void TreeShadow::FallFromLight(float strength) {
    shadowAlpha.a = strength;
    const Vec3 place = object.Position(), size = object.Parent()->LocalScale();
    mySpriteRenderer->flipX = size.x == -1;
    // Positive when the thing stands to the right of the light. In a mirrored group xFlipper turns
    // the lean round again.
    myHorizontalSkew = ShadowController::Limited(place.x - playerLight->Position().x) * xFlipper;
    // With the leader at y = 3 the feet are at 2.5, so a shadow at y = 4 passes 1.5 to Limited.
    verticalReScale = ShadowController::Limited(place.y - (playerController->object.Position().y - 0.5f));
    ShadowController::LeanFromLight(*mySpriteRenderer, myHorizontalSkew, verticalReScale);
    reScale = {size.x, size.y * verticalReScale, size.z};
    object.SetLocalScale(reScale);
}

void TreeShadow::FallFromSun() {
    mySpriteRenderer->flipX = false;
    // Skew and length come ready from the ShadowController, so the trees that share it lean alike;
    // only mirroring and the parent's scale differ.
    myHorizontalSkew = shadowController->treeMyHorizontalSkew * xFlipper;
    verticalReScale = shadowController->treeVerticalReScale;
    ShadowController::LeanFromSun(*mySpriteRenderer, object.Parent()->LocalScale().x * myHorizontalSkew);
    object.SetLocalScale(shadowController->treeReScale);
}

Routine TreeShadow::AddShadowFade() {
    const Meanwhile fades(*this, &TreeShadow::shadowFadingActive);
    // The exact comparison ends because MoveTowards stops on its target instead of passing it.
    // Frames of 0.02 seconds move it by 0.04, so from 1 to 0 takes about 25 rounds.
    while (shadowFadeMultiplier != shadowFadeAmount) {
        shadowFadeMultiplier = MoveTowards(shadowFadeMultiplier, shadowFadeAmount, Time::frame * 2);
        co_await Seconds(Time::frame * 0.01f);
    }
    const Handle<Object> thing = object.Parent();
    if (thing && thing->Parent()) Log::Line(thing->Parent()->name, "HAS WATER ADDED");
}
