/*
 * Keeps what field spells share: the objects they have put in the scene, how the party is drawn,
 * and what must be restored when they end. IsThere and ClearSpell go by objectSpells and drop dead
 * handles from it before looking. Clearing an Etherwalk object leads on to EndEtherwalk, which
 * restores the party's looks and then lets SettleLight work out the light again from objects and
 * timers. CleanEnvironmentalSpells takes that same path before it resets the remaining timers.
 */
#include "magic/SpellDetails.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/SpellBase.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "platform/Log.h"
#include "platform/Material.h"
#include "platform/SpriteRenderer.h"
#include "presentation/CameraController.h"
#include "presentation/CircleProjector.h"
#include "presentation/DayNightController.h"
#include "presentation/EntityShadow.h"
#include "presentation/MoonCycleController.h"
#include "presentation/SoundNames.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

DESCRIBE(SpellDetails, CancelSpellsCasting);

bool SpellDetails::IsThere(std::string_view spell) const {
    objectSpells.RemoveIf([](const Handle<Object>& gone) { return !gone; });
    // The whole name has to match here, whereas ClearSpell is content with a part of it.
    for (const Handle<Object>& thing : objectSpells) if (thing->name == spell) return true;
    return false;
}

Handle<Object> SpellDetails::CreateRing(float ringRadius, Color ringColor) const {
    Object& leader = Leader().object;
    const Handle<Object> made = Variables().rangeRing->object.Copy(leader.Position());
    made->SetParent(leader);
    made->SetRotation(Variables().rangeRing->object.Rotation());
    CircleProjector& ring = *made->Get<CircleProjector>();
    ring.radius = ringRadius;
    ring.thisColor = ringColor;
    made->SetActive(true);
    // Drawn once radius and colour are set; whoever changes them later has to call DoRenderer
    // again, as the fading in TelekinesisIE does.
    ring.DoRenderer();
    return made;
}

// ---- How the party looks under a spell

static void Show(EntityController& member, float amount) {
    // An amount of 1 is the normal look and 0.1 nearly invisible. Shadow and sprite are checked
    // separately, so a member lacking one still has the other changed.
    if (member.entityShadows) member.entityShadows->shadowFadeAmount = member.entityShadows->stealthMod = amount;
    if (member.mySpriteRenderer) member.mySpriteRenderer->OwnMaterial().SetFloat("_ShaderAlpha", amount);
}

void SpellDetails::SetFadeOn() {
    Log::Line("Setting Fade");
    Show(*Leader().myEntityController, 0.1f);
    for (const Handle<EntityController>& member : Party().allCharacterControllers) Show(*member, 0.1f);
}

void SpellDetails::ResetBasicOutlines() {
    const auto restore = [](EntityController& member) {
        if (member.outlinerSpriteRenderer) member.outlinerSpriteRenderer->object.SetActive(false);
        // A fade still running could overwrite the full amount set next, so it is stopped first.
        member.fadeIE.Stop();
        Show(member, 1);
    };
    for (const Handle<EntityController>& member : Party().allCharacterControllers) restore(*member);
    restore(*Leader().myEntityController);
}

// A timer below 1 means that its spell still works. Etherwalk at 0.4 keeps the light on even with
// no LightSpell object; at 1 it no longer counts.
void SpellDetails::SettleLight() const { Tracker::ST->toggleLight->alternateLightStatus = IsThere("LightSpell") || etherwalkTimer < 1 || longstrideTimer < 1; }

// ---- Ends

void SpellDetails::ClearSpell(const std::string& toClear) {
    objectSpells.RemoveIf([](const Handle<Object>& gone) { return !gone; });
    // Counting down keeps the indexes still to come valid, because RemoveAt moves just the entries
    // behind i.
    for (int i = objectSpells.Count() - 1; i >= 0; --i) {
        const Handle<Object> thing = objectSpells[i];
        if (thing->name.find(toClear) == std::string::npos) continue;
        objectSpells.RemoveAt(i);
        if (thing->name.find("Etherwalk") != std::string::npos) EndEtherwalk();
        thing->Destroy();
        etherwalkIE.Stop();
    }
}

void SpellDetails::EndEtherwalk() {
    // Has to precede SettleLight, which would otherwise still count Etherwalk as a source of
    // light.
    etherwalkTimer = 1;
    Tracker::ST->cameraController->lightRenderMaterial->SetFloat("_Etherwalk", 0);
    Sounds().Play(Cues::spellIsReady);
    ResetBasicOutlines();
    SettleLight();
}

void SpellDetails::CleanEnvironmentalSpells() {
    for (const Routine& condition : environmentConditionSpells) condition.Stop();
    environmentConditionSpells.Clear();
    humidityRunning = false;
    humidityTimer = 1;
    ClearSpell("Etherwalk");
    // Asked before the next line sets the timer to 1, after which nobody could tell that
    // longstride had been on.
    if (longstrideTimer < 1) ResetBasicOutlines();
    etherwalkTimer = longstrideTimer = 1;
    longstrideSpeed = 0;
}

// Lights that the dark view had hidden shine again.
void SpellDetails::EndArcaneSight() {
    SceneController& scene = **SceneController::sceneController;
    ToggleLight& torch = *Tracker::ST->toggleLight;
    usingArcaneSight = false;
    scene.ToggleLightSpell(true);
    if (const Ref<Material> light = Tracker::ST->cameraController->lightRenderMaterial) {
        light->SetFloat("_DarkenEntities", 0);
        // The multiplier comes from the scene, so each scene returns to its own brightness and not
        // to a fixed one.
        light->SetFloat("_Multiplier", scene.lightMult);
    }
    Variables().curseMode = false;
    if (const Handle<Object> tentacles = Leader().myEntityController->curseObject) tentacles->SetActive(false);
    Clock().SetSceneType(NameOf(scene.m_locationState));
    torch.lightColor = torch.torchStatus ? scene.torchColor : scene.noTorchColor;
    // White, with the scene's humidity as alpha: a level of 0.4 gives mist at 40 percent.
    if (const Handle<SpriteRenderer> mist = Shown().fogMaskRenderer) mist->color = {1, 1, 1, scene.humidtyLevel};
}
