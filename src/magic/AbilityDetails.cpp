#include "magic/AbilityDetails.h"
#include "core/GameVariables.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "lifecycle/SettingsController.h"
#include "platform/Graphic.h"
#include "platform/NotBuilt.h"
#include "platform/SpriteRenderer.h"
#include "presentation/CameraController.h"
#include "presentation/SoundController.h"
#include "story/ScrollController.h"
#include "ui/UIController.h"
#include "world/SceneController.h"

DESCRIBE(AbilityDetails, ChooseTalent, TalentReziri, TalentVarur);

static bool IsBusy() {
    const SceneController& scene = **SceneController::sceneController;
    const UIController& shown = *Tracker::ST->uiController;
    const bool isSpeaking = shown.scrollController && shown.scrollController->object.IsActiveInScene();
    return scene.cutsceneWithCombat || isSpeaking || scene.dialogueOpen || scene.disableAllClicking || IsOn(shown.inputScroll) || shown.stashIsOpen;
}

// Whoever leads without a talent only loses the time.
void AbilityDetails::ChooseTalent() {
    PlayerController& leader = *Tracker::ST->playerController;
    const UIController& shown = *Tracker::ST->uiController;
    if (IsBusy() || leader.abilityTicker < 10) return;
    leader.abilityTicker = 0;
    if (shown.abilityButtonImage && shown.specialWaiting) shown.abilityButtonImage->sprite = shown.specialWaiting;
    Call("Talent" + Tracker::ST->partyController->partyMembers[0]->name);
    Tracker::ST->gameVariables->tutorialObject = shown.buttonLineUp.Count() > 4 ? shown.buttonLineUp[4] : nullptr;
}

// Ore yields more for a while.
void AbilityDetails::TalentVarur() {
    SoundController& sounds = *Tracker::ST->soundController;
    oreBoostTimer = 10;
    sounds.Play(sounds.spellSounds, 0, 0.75f);
}

void AbilityDetails::TalentReziri() {
    CameraController& camera = *Tracker::ST->cameraController;
    camera.zoomIE.Stop();
    camera.cameraIsZoomed = !camera.cameraIsZoomed;
    zoomLightRangeBonus = camera.cameraIsZoomed ? 6 : 2;
    camera.zoomIE = Run(camera.cameraIsZoomed ? camera.ZoomToNewPosition(1.25f, 1.25f, false) : camera.ZoomToNewPosition(Tracker::ST->settingsController->trueZoomValue, 3, false));
    if (camera.cameraIsZoomed) {
        Tracker::ST->playerController->abilityTicker = 9.5f;                // it may be closed again at once
        SpreadMist(SceneController::sceneController->humidtyLevel);
    }
}

// Over the wider view too.
void AbilityDetails::SpreadMist(float humidity) const {
    const Handle<SpriteRenderer> mist = Tracker::ST->uiController->fogMaskRenderer;
    if (!mist || humidity <= 0) return;
    for (int i = 0; i < std::min(4, mist->object.ChildCount()); ++i) {
        mist->object.Child(i)->SetActive(true);
        if (const Handle<SpriteRenderer> part = mist->object.Child(i)->Get<SpriteRenderer>()) part->color = {1, 1, 1, humidity};
    }
}

// ---- Not built yet

void AbilityDetails::ResetTalents() { notBuilt("AbilityDetails::ResetTalents"); }
void AbilityDetails::GenerateDirectionalPointer(const List<Vec3>&, Handle<Object>, Vec3, float) { notBuilt("AbilityDetails::GenerateDirectionalPointer"); }
