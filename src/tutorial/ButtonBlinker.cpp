/*
 * Switches a button between its own look and a larger, tinted one until it is pressed or cleared.
 * Start records the look that every later change is reckoned from, so nothing may be shown before
 * it. Blinkers that may go are also kept in the shared list allBlinkers, through which ClearAll
 * reaches them.
 */
#include "tutorial/ButtonBlinker.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "platform/Graphic.h"
#include "world/SceneController.h"

DESCRIBE(ButtonBlinker);

void ButtonBlinker::Created() { if (!imageToBlink) imageToBlink = Get<Image>(); }

void ButtonBlinker::Start() {
    originalSize_ = object.LocalScale();
    if (imageToBlink) color1_ = imageToBlink->color;
    hasStarted_ = true;
    const List<Handle<ButtonBlinker>>& all = Variables().allBlinkers;
    all.RemoveIf([](const Handle<ButtonBlinker>& other) { return !other; });
    if (canBeDestroyed) all.Add(*this);
    Run(BlinkButton());
}

void ButtonBlinker::Enabled() { if (hasStarted_) Run(BlinkButton()); }

void ButtonBlinker::Show(bool isBig) const {
    // Reckoned from the recorded size, not the present one, so pulses do not add up: {1, 1, 1}
    // becomes {1.25, 1.25, 1} each time.
    object.SetLocalScale(isBig ? Vec3{originalSize_.x * bigSize.x, originalSize_.y * bigSize.y, 1} : originalSize_);
    if (imageToBlink) imageToBlink->color = isBig ? color2 : color1_;
}

Routine ButtonBlinker::BlinkButton() {
    for (bool isBig = false;; isBig = !isBig) {
        Show(isBig);
        co_await RealSeconds(interval);
    }
}

void ButtonBlinker::OnPointerDown(PointerEvent&) { if (canBeStopped) DestroyButton(); }
void ButtonBlinker::OnSubmit() { if (canBeStopped) DestroyButton(); }

void ButtonBlinker::DestroyButton() {
    if (!canBeDestroyed) return;
    // A copy is walked, as a trigger that wakes may change the list.
    if (!activateTrigger.empty()) for (const Handle<Object>& trigger : Scene().nearbyTriggers.Copy()) if (trigger && trigger->name == activateTrigger) trigger->SetActive(true);
    StopAll();
    // The routine is stopped first, or it could enlarge the button again. Before Start there is no
    // recorded look to return to.
    if (hasStarted_) Show(false);
    Variables().allBlinkers.Remove(*this);
    Destroy();
}

void ButtonBlinker::ClearAll() { for (const Handle<ButtonBlinker>& blinker : Variables().allBlinkers.Copy()) if (blinker) blinker->DestroyButton(); }
