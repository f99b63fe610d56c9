/*
 * Lights the party's torch or puts it out and adjusts everything that hangs on it: flame, crackle,
 * brightness, colour and how noticeable the party is. The player's press goes through ToggleTorch,
 * which may refuse; SetTorch refuses nothing. The clock's overWorld and underGround choose the
 * numbers.
 */
#include "presentation/ToggleLight.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PlayerController.h"
#include "platform/Animator.h"
#include "platform/AudioSource.h"
#include "platform/Label.h"
#include "platform/SpriteRenderer.h"
#include "presentation/DayNightController.h"
#include "presentation/ShadowController.h"
#include "presentation/SoundNames.h"
#include "ui/Asked.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

DESCRIBE(ToggleLight, ToggleTorch, ToggleCampFire, ChangeCampfireState, ChooseDays);

void ToggleLight::Created() {
    ignoreMask = Layers::Named({"MinorObstructions", "Obstructions", "Ceiling", "Gates", "Holding", "ExitLayers", "HeroBlocker"});
    if (Tracker::ST->torchImage) torchImage = Tracker::ST->torchImage->object;
    shadowingLight = Tracker::ST->shadowingLightObj;
}

void ToggleLight::Start() { if (SceneController::sceneController) lightColor = SceneController::sceneController->noTorchColor; }

// What the torch does in the open country, under the ground, and everywhere else
struct Place { float lit, dark; };
// Open country is asked first, so it wins if both flags are set. Underground a torch raises the
// light from 0.3 to 1.35.
static Place PlaceNow(const DayNightController& clock) { return clock.overWorld ? Place{4.35f, 1.6f} : clock.underGround ? Place{1.35f, 0.3f} : Place{0.55f, 0.45f}; }

void ToggleLight::ToggleTorch(bool playSound) {
    // With avoidConditions set, MayOpen is not even asked.
    if (avoidConditions || MayOpen(false, {Asked::Notice})) SetTorch(!torchStatus, playSound);
}

void ToggleLight::SetTorch(bool isLit, bool isHeard) {
    const SceneController& scene = **SceneController::sceneController;
    torchStatus = isLit;
    const DayNightController& clock = Clock();
    PlayerController& leader = Leader();
    torchLight = torchStatus ? -20 : 10;
    if (torchAudio) torchAudio->SetEnabled(torchStatus);
    if (torchAnimation) torchAnimation->object.SetActive(torchStatus);
    lightEnhancement = torchStatus ? PlaceNow(clock).lit : PlaceNow(clock).dark;
    lightColor = torchStatus ? scene.torchColor : clock.overWorld ? Color{0.53f, 0.53f, 1, 1} : scene.noTorchColor;
    if (torchStatus) {
        if (isHeard) Sounds().Play(Cues::fireIsLit, 0.2f);
        // In open country the leader's light keeps the depth it had, so the 0.1 of a lit torch
        // stays after it goes out.
        leader.lightPos.z = 0.1f;
    } else if (!clock.overWorld) leader.lightPos.z = -2.5f;
    if (leader.anim) leader.anim->SetBool("TorchOn", torchStatus);
    if (shadowingLight) shadowingLight->SetLocalPosition(leader.lightPos);
    // These two come last, so that they find the new torchStatus, torchLight and light position.
    leader.myEntityController->CalulateHideValue(true);
    if (Tracker::ST->shadowController) Tracker::ST->shadowController->FindLights();
}
