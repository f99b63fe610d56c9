/*
 * Hides a mark's picture at creation and ties the mark to its record in the scene, which is found
 * by object name. A record that is no longer hidden or was triggered has its effects applied again
 * at once. Later, Show changes the picture, Find switches the visibility groups and TriggerThis
 * the trigger groups; the flags they set live in the shared record.
 */
#include "world/ArcaneController.h"
#include "core/GameVariables.h"
#include "core/Named.h"
#include "core/SceneBase.h"
#include "core/Services.h"
#include "platform/Clip.h"
#include "platform/Collider.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/SoundController.h"
#include "world/ArcaneBase.h"
#include "world/Nearby.h"
#include "world/SceneController.h"

DESCRIBE(ArcaneController);

static void Switch(const List<Handle<Object>>& group, bool on) { for (const Handle<Object>& thing : group) if (thing) thing->SetActive(on); }

ArcaneController::ArcaneController() : arcaneBase(New<ArcaneBase>()) {}

void ArcaneController::Created() {
    if (!mySpriteRenderer) mySpriteRenderer = Get<SpriteRenderer>();
    if (!thisCollider) thisCollider = Get<BoxCollider>();
    // The picture must be kept before Show(false) takes it off the renderer, or Show(true) would
    // have nothing to put back.
    if (mySpriteRenderer->sprite) revealedSprite = mySpriteRenderer->sprite;
    Show(false);
    Scene().allArcaneMarksControllers.Add(*this);

    arcaneBase->arcaneName = object.name;
    if (const Ref<SceneBase> record = Scene().thisScene) {
        if (!record->sceneArcaneMarks) record->sceneArcaneMarks = newList;
        if (const Ref<ArcaneBase> known = Named::Last(record->sceneArcaneMarks, &ArcaneBase::arcaneName, object.name)) arcaneBase = known;
        else record->sceneArcaneMarks.Add(arcaneBase);
    }
    if (!arcaneBase->hidden) {
        if (thisCollider) thisCollider->SetEnabled(true);
        Show(true);
        Switch(activeWhenVisible, true);
        Switch(disableWhenVisible, false);
    }
    // Repeats the switching without the sound, since the effect already happened.
    if (arcaneBase->triggered) TriggerThis(false);
}

static constexpr Nearby<ArcaneController> inView{&SceneController::nearbyArcaneMarks, &SceneController::nearbyArcaneMarksController};

void ArcaneController::BecameVisible() {
    inView.Enter(*this);
    // Without the first test, a mark that has no picture would compare null with null and count as
    // found.
    if (revealedSprite && mySpriteRenderer->sprite == revealedSprite) Find();
}

void ArcaneController::BecameInvisible() { inView.Leave(*this); }

void ArcaneController::Show(bool isShown) { mySpriteRenderer->sprite = isShown ? revealedSprite : nullptr; }

void ArcaneController::Find() {
    arcaneBase->found = true;
    Switch(activeWhenVisible, true);
    Switch(disableWhenVisible, false);
}

// Goes one step only: the others' own secondaryActivations are not followed.
void ArcaneController::RevealSecondary() {
    for (const Handle<ArcaneController>& other : secondaryActivations) {
        if (!other) continue;
        other->Show(true);
        other->Find();
    }
}

void ArcaneController::TriggerThis(bool playSound) {
    Switch(enableGroup, true);
    Switch(disableGroup, false);
    for (const Handle<SpriteRenderer>& picture : spritesToEnable) if (picture) picture->SetEnabled(true);
    arcaneBase->triggered = true;
    if (playSound && triggerSound) Sounds().Play(triggerSound, soundVolume);
    Variables().tutorialObject = object;
}

Routine ArcaneController::FadeAway(float fadeTimer) {
    const float whole = fadeTimer, alpha = mySpriteRenderer->color.a;
    while (fadeTimer > 0) {
        fadeTimer -= Time::frame;
        // With 2 seconds and an alpha of 0.8, half a second in gives 1.5 / 2 * 0.8 = 0.6.
        mySpriteRenderer->color.a = fadeTimer / whole * alpha;
        co_await EndOfFrame;
    }
    BecameInvisible();
    object.Destroy();
}
