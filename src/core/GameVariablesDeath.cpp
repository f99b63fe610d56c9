/*
 * Puts the game into its state of defeat and takes it out again. ActivateDeathMode closes an open
 * stash, clears the effects around the leader, hides party and buttons, stops the creatures,
 * starts the fade and leaves a routine waiting to open the death screen. The deathMode flag ties
 * the methods together: it keeps a second defeat from running the same steps again, and once
 * UndoDeath has cleared it, a routine that then wakes leaves the screen closed.
 */
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "platform/SpriteRenderer.h"
#include "presentation/MusicController.h"
#include "presentation/SoundNames.h"
#include "presentation/ToggleLight.h"
#include "ui/Bag.h"
#include "ui/ScreenFade.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

static void Hide(const List<Handle<Object>>& things) { for (const Handle<Object>& thing : things) if (thing) thing->SetActive(false); }

static void ShowLeader(bool isShown) {
    const Tracker& all = **Tracker::ST;
    PlayerController& leader = *all.playerController;
    // Shadow, rim light and torch may be absent and are then passed over, while the leader's own
    // renderer has to exist.
    leader.mySpriteRenderer->SetEnabled(isShown);
    if (leader.myShadowSpriteRenderer) leader.myShadowSpriteRenderer->SetEnabled(isShown);
    if (leader.myFakeRimLighterRenedrer) leader.myFakeRimLighterRenedrer->SetEnabled(isShown);
    if (all.toggleLight->torchImage) all.toggleLight->torchImage->SetActive(isShown);
    leader.SetEnabled(isShown);
}

static void SilenceMusic(const Handle<MusicController>& music) {
    // Of the two sources, the one targetSource points to gets a target of 0, and the other keeps
    // its own.
    if (!music || !music->targetSource) return;
    (music->targetSource == music->source1 ? music->source1TargetV : music->source2TargetV) = 0;
}

void GameVariables::ActivateDeathMode() {
    GameVariables& game = static_cast<GameVariables&>(*this);
    if (game.deathMode) return;
    const Tracker& all = **Tracker::ST;
    const SceneController& scene = **SceneController::sceneController;
    UIState& shown = Shown();
    PlayerController& leader = *all.playerController;
    if (shown.stashIsOpen) shown.Bags().CloseStash();
    Hide(shown.campingUIElements);
    if (leader.buffHolder) leader.buffHolder->DestroyChildren();
    for (const Handle<SpriteRenderer>& outline : leader.myEntityController->extraOutliners) if (outline) outline->object.Destroy();
    SilenceMusic(scene.musicController);
    game.deathMode = true;
    Hide(all.partyController->partyMembers);
    shown.UpdateStatSlider();
    Hide(shown.buttonLineUp);
    Hide(shown.upperLeftButtons);
    Hide({shown.tooltipButton});
    game.allDied = true;
    ShowLeader(false);
    for (const Handle<EntityController>& creature : scene.allEntities) if (creature) creature->StopMovement();
    all.screenFade->Begin({0.1f, 0, 0, 0}, 1, 0.25f, 0);
    all.soundController->Play(Cues::battleIsLost);
    Run(DelayDeathPopUp());
}

// A game loaded in the meantime must not be covered.
Routine GameVariables::DelayDeathPopUp() {
    // Counted in real time, so that the speed of the game does not change the wait.
    co_await RealSeconds(3);
    if (static_cast<GameVariables&>(*this).deathMode) Tracker::ST->deathScreen->SetActive(true);
}

void GameVariables::UndoDeath() {
    // Party members, the line of buttons and allDied stay here as the defeat left them.
    static_cast<GameVariables&>(*this).deathMode = false;
    ShowLeader(true);
    ScreenFade& fade = *Tracker::ST->screenFade;
    fade.object.SetActive(false);
    fade.fadeColor.a = 1;
    Tracker::ST->deathScreen->SetActive(false);
    const List<Handle<Object>>& corner = Shown().upperLeftButtons;
    // The button at index 1 returns only if loreEnabled is set, while the others return whenever
    // they exist.
    for (int i = 0; i < corner.Count(); ++i)
        if (corner[i] && (i != 1 || static_cast<GameVariables&>(*this).myVariables->loreEnabled)) corner[i]->SetActive(true);
}
