/*
 * Changes how the game looks while a story runs: fades, the camera, light and shadow, mist,
 * humidity and the time of day. PictureTriggers takes its arguments from Trigger(),
 * PictureInvokers from Action(), where Number() turns texts into figures. Both use the helpers at
 * the top, so the camera and the mist behave alike for either. Effects that take time, such as
 * FadeFog and ShiftTimeOfDay, are returned as Routines, while fades are handed to components such
 * as ScreenFade and FadeToNothing.
 */
#include "core/GFText.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PlayerController.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/CameraController.h"
#include "presentation/CameraShake.h"
#include "presentation/DayNightController.h"
#include "presentation/EntityShadow.h"
#include "presentation/FadeInShader.h"
#include "presentation/FadeToNothing.h"
#include "presentation/FakeRimLighting.h"
#include "presentation/Flicker.h"
#include "presentation/ToggleLight.h"
#include "story/ActionFamily.h"
#include "ui/ScreenFade.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

// ---- What both carriers do

namespace {

CameraController& View() { return *Tracker::ST->cameraController; }

void Follow(const Handle<Object>& target, float speed) {
    View().followTarget = target;
    View().cameraMoveSpeed = speed;
}

void ChangeFollowing(float speed) {                         // even, or slower the nearer it comes
    // It flips, so two calls in a row bring back the first manner, though the last speed stays.
    // ChangeCameraLerp sets the manner outright.
    View().lerpMove = !View().lerpMove;
    View().cameraMoveSpeed = speed;
}

// The mist over the picture becomes as thick as that.
Routine FadeMist(float alpha, float seconds) {
    const Handle<SpriteRenderer> mist = Shown().fogMaskRenderer;
    // No time to fade in means no change at all: the mist does not jump to alpha. This also keeps
    // the share below from dividing by zero.
    if (!mist || seconds <= 0) co_return;
    const Color from = mist->color, to{1, 1, 1, alpha};
    // The handle is tested again on each round, as the mist may be gone after a wait. After 1 of 2
    // seconds the share is 0.5.
    for (float passed = 0; passed < seconds && mist; passed += Time::frame) {
        mist->color = Blend(from, to, passed / seconds);
        co_await Seconds(0.01f);
    }
    // The loop ends before the share reaches 1, so the last step is made here.
    if (mist) mist->color = to;
}

} // namespace

// ---- Triggers

class PictureTriggers : public TriggerActions {
    DESCRIBED(PictureTriggers, TriggerActions)

    // alpahaValue is the colour; listOfStrings: the alpha it goes to, how fast, and from which one. inputName "act" is a picture
    // of the story, inputInt its number.
    void FadeToOrFromColor() {
        TriggerController& t = Trigger();
        // What is chosen is stored in the trigger: an act is looked up afresh at each firing,
        // while the screen, once filled in, stays.
        if (t.inputName == "act") t.inputGameObject = Tracker::ST->acts[t.inputInt];
        if (!t.inputGameObject) t.inputGameObject = Tracker::ST->screenFade->object;
        t.inputGameObject->Get<ScreenFade>()->Begin(t.alpahaValue, GF::FixParse(Text(0)), GF::FixParse(Text(1)), GF::FixParse(Text(2)));
    }

    // ---- The view
    void RetargetCamera() {
        const TriggerController& t = Trigger();
        // An object given directly goes before a name. If neither leads to anything, the camera
        // keeps its target and speed.
        if (const Handle<Object> target = t.inputGameObject ? t.inputGameObject : t.GetEntityOrLeader(t.inputName))
            Follow(target, t.amount);
    }
    void SetCameraMoveSpeed() { View().cameraMoveSpeed = Trigger().amount; }
    void ShiftCameraType() { ChangeFollowing(Trigger().amount); }
    void ShakeCamera() { CameraShake::Shake(Trigger().amount, Trigger().amount2); }

    // ---- Light and shadow
    void MoveSecondFloorShadowsTowards() { Scene().thisScene->fadeSecondFloor = Trigger().amount; }     // for upper floors that cast shadows: no place has one
    void SetShadowingLightPos() {                           // 9999 everywhere: where the leader stands now
        // This refers to the trigger's own field: once the 9999s are replaced, later firings put
        // the light at that same spot.
        Vec3& place = Trigger().locationPos;
        if (place == Vec3{9999, 9999, 9999}) place = Leader().object.Position();
        if (Leader().shadowingLight) Leader().shadowingLight->SetPosition(place);
    }
    void ChangeLightBasedOnY() {                            // dark at the lower edge of its area, `amount` at the upper one
        const TriggerController& t = Trigger();
        // For an area from y 10 to 14 and amount 2, a leader at y 13 gives (13 - 10) / 4 * 2 =
        // 1.5. An area without height is skipped, as it would divide by zero.
        const Box area = t.colliderBounds->Bounds();
        if (area.Size().y > 0 && t.lightLink)
            t.lightLink->intensity = (Leader().object.Position().y - area.low.y) / area.Size().y * t.amount;
    }
    void SetLightIntensity() { if (Trigger().lightLink) Trigger().lightLink->intensity = Trigger().amount; }
    void DisableKazimarFlicker() {
        const Handle<Object> enchanter = Progress().kazimarFlicker ? nullptr : Trigger().GetEntity("enchanter_1-1");
        const Handle<Flicker> flicker = enchanter ? enchanter->Get<Flicker>() : nullptr;
        if (!flicker) return;
        // The reset has to come before Destroy, while the component is still there to be asked.
        flicker->ResetState();
        flicker->Destroy();
    }
    void ToggleTorch() {                                    // genericBool: lit; genericBool2: heard
        ToggleLight& torch = *Tracker::ST->toggleLight;
        // Only a real change reaches SetTorch, so asking for the state it already has makes no
        // sound. The invoker of this name flips the torch each time.
        if (torch.torchStatus != Trigger().genericBool) torch.SetTorch(Trigger().genericBool, Trigger().genericBool2);
    }

    // ---- Weather and time
    Routine FadeFog() { return FadeMist(Trigger().amount, Trigger().amount2); }
    void ChangeHumidty() {
        Scene().humidtyLevel = Trigger().amount;
        Scene().InitiateHumidty(Trigger().amount, Trigger().amount2);
    }
    Routine ShiftTimeOfDay() { return Clock().RapidTimeShift(Trigger().amount, Trigger().amount2); }
    void SetGlobalTime() { Clock().globalTime = double(Trigger().amount); }
    void SetHaltTime() { Scene().haltTime = Trigger().genericBool; }
    void SetTimeScale() {
        // SetWorldSpeed takes no argument, so the new speed has to be in place before it runs.
        Scene().scriptedSpeed = Trigger().amount;
        Shown().SetWorldSpeed();
    }
};
DESCRIBE(PictureTriggers, FadeToOrFromColor, RetargetCamera, SetCameraMoveSpeed, ShiftCameraType, ShakeCamera,
         MoveSecondFloorShadowsTowards, SetShadowingLightPos, ChangeLightBasedOnY, SetLightIntensity,
         DisableKazimarFlicker, ToggleTorch, FadeFog, ChangeHumidty, ShiftTimeOfDay, SetGlobalTime, SetHaltTime, SetTimeScale);

// ---- Invokers

class PictureInvokers : public InvokerActions {
    DESCRIBED(PictureInvokers, InvokerActions)

    // ---- Fades. The first of listOfThings is what fades.
    // Red, green, blue, alpha; where the alpha goes, how fast, and from where; "null" is the whole screen, "act" a picture of
    // the story, any other name something in the scene.
    void FadeToOrFromColor() {
        // The name is the last of eight texts: {"0", "0", "0", "1", "1", "0.5", "0", "null"} gives
        // black over the whole screen, going from alpha 0 to 1 at speed 0.5.
        const std::string& what = Text(7);
        const Handle<ScreenFade> fade = what == "null" ? Tracker::ST->screenFade
                                        : (what == "act" ? Tracker::ST->acts[Action().indexNum] : Action().GetEntity(7))->Get<ScreenFade>();
        fade->Begin({Number(0), Number(1), Number(2), Number(3)}, Number(4), Number(5), Number(6));
    }
    void AddFade() {                                        // entities fade away and are gone
        // Without entities, the one that the action names fades. Nothing needs to carry a
        // FadeToNothing beforehand, as it is added here.
        const List<Handle<Object>> things = Action().entities.IsEmpty() ? List<Handle<Object>>{Named()} : Action().entities;
        for (const Handle<Object>& thing : things) {
            FadeToNothing& fade = *thing->Add<FadeToNothing>();
            fade.fadeSpeed = 0.15f;
            fade.destroyOnFade = true;
        }
        Done();
    }
    void ActivateFade() { Fading().SetEnabled(true); }
    void SetFadeDirection() { Fading().reverseFade = Action().genericBool; }
    void SetFadeToReverse() {
        FadeToNothing& fade = Fading();
        fade.reverseFade = !fade.reverseFade;
    }
    void SetFadeMinMax() {
        FadeToNothing& fade = Fading();
        fade.minimumFade = Number(1);
        fade.maximumFade = Number(2);
    }
    void FadeCore() {                                       // all its children; the one called "core" slowly
        for (const Handle<Object>& part : First()->Children()) {
            const Handle<FadeToNothing> fade = part->Get<FadeToNothing>();
            if (!fade) continue;
            fade->reverseFade = Action().genericBool;
            // A third of the speed that AddFade gives.
            if (part->name == "core") fade->fadeSpeed = 0.05f;
        }
    }
    void SetSpriteAlphaToZero() { First()->Get<SpriteRenderer>()->color = {1, 1, 1, 0}; }
    void Fade() {                                           // from, to, how fast
        FadeInShader& fade = *First()->Get<FadeInShader>();
        fade.startingFade = Number(1);
        fade.amountToFadeIn = Number(2);
        fade.fadeSpeed = Number(3);
        // The start value goes into the material before the component is switched on, so the fade
        // does not begin from an older value.
        fade.object.Get<SpriteRenderer>()->OwnMaterial().SetFloat("_ShaderAlpha", fade.startingFade);
        fade.SetEnabled(true);
    }
    Routine ChangeHSV() {                                   // hue, saturation, brightness
        First()->SetActive(Action().genericBool);
        // Tint goes on after this method has returned, so it gets the action and the picture as
        // arguments instead of asking for them later.
        return Tint(Action(), Action().entity->Get<SpriteRenderer>());
    }

    // ---- The view
    void RetargetCamera() {
        // A speed of 0 means that amount is used: speed 0 and amount 3 move the camera at 3.
        Follow(Known(), Action().speed == 0 ? Action().amount : Action().speed);
        Done();
    }
    void ReturnCameraToPlayer() {
        Follow(Tracker::ST->player, Action().amount);
        Done();
    }
    void ChangeCameraLerp() { View().lerpMove = Action().genericBool; }
    void ShiftCameraType() {
        ChangeFollowing(Action().speed);
        Done();
    }
    void ShakeCamera() {                                    // how long, how much
        CameraShake::Shake(Number(0), Number(1));
        Done();
    }

    // ---- Light and shadow
    void ChangeShadowcastAttachment() {                     // what entityName calls goes over to the next one named
        Invoker& a = Action();
        // activationCount picks the next name and also the place of the object just added. The
        // first run takes Text(0) and entities[0], the second Text(1) and entities[1]; this holds
        // only while entities has exactly activationCount entries beforehand.
        a.entities.Add(Object::FindActive(Text(a.activationCount)));
        a.entity = Object::FindActive(a.entityName);
        a.entity->SetParent(a.entities[a.activationCount++]);
        Done();
    }
    void DisableRimLight() {
        if (const Handle<FakeRimLighting> rim = Named()->Get<EntityController>()->entityShadows->fakeRimLighting)
            rim->object.Parent()->SetActive(false);
    }
    void ToggleTorch() {                                    // clicking stays off afterwards
        ToggleLight& torch = *Tracker::ST->toggleLight;
        torch.SetTorch(!torch.torchStatus, true);
        Scene().disableAllClicking = true;
        Done();
    }

    // ---- Weather and time
    Routine FadeFog() { return FadeMist(Action().amount, Action().speed); }
    Routine ShiftTimeOfDay() { return Clock().RapidTimeShift(Action().amount, Action().speed); }
    void SetHaltTime() { Scene().haltTime = Action().genericBool; }

private:
    Handle<Object> First() const { return Action().GetEntity(0); }
    // The first thing must carry a FadeToNothing already; AddFade is the one that adds it.
    FadeToNothing& Fading() const { return *First()->Get<FadeToNothing>(); }
    float Number(int index) const { return GF::FixParse(Text(index)); }
    static Routine Tint(Invoker& action, Handle<SpriteRenderer> picture) {
        // The values wait for the end of the frame, and the picture is enabled only after all
        // three are in, so it is not switched on with half of them.
        co_await EndOfFrame;
        static constexpr const char* parts[] = {"_HueShift", "_Saturation", "_Brightness"};
        // Entry 0 names the picture, so hue, saturation and brightness are entries 1, 2 and 3.
        for (int i = 0; i < 3; ++i) picture->OwnMaterial().SetFloat(parts[i], GF::FixParse(action.listOfThings[i + 1]));
        picture->SetEnabled(true);
        action.activated = true;
    }
};
DESCRIBE(PictureInvokers, FadeToOrFromColor, AddFade, ActivateFade, SetFadeDirection, SetFadeToReverse, SetFadeMinMax, FadeCore,
         SetSpriteAlphaToZero, Fade, ChangeHSV, RetargetCamera, ReturnCameraToPlayer, ChangeCameraLerp, ShiftCameraType, ShakeCamera,
         ChangeShadowcastAttachment, DisableRimLight, ToggleTorch, FadeFog, ShiftTimeOfDay, SetHaltTime);
