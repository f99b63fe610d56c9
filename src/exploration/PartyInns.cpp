/*
 * Takes the party through a stay at an inn, from the dark screen to the chairs round the lantern
 * and back to the group. StayAtInn sets up the buttons and the camp, then starts SitAtInn and
 * GiveInnEffects side by side; the latter moves the leader and starts PlaceCharactersInLocations,
 * which seats the members and lights the lantern. ReturnToGroupFromInnRest undoes this later and
 * needs the campFire left there. Routines that move people hold off clicking for as long as they
 * run, each with a hold of its own.
 */
#include "exploration/PartyController.h"
#include "combat/CombatController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/Tracker.h"
#include "exploration/PlayerController.h"
#include "platform/Animator.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/NumberText.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/LightFlicker.h"
#include "presentation/SoundNames.h"
#include "presentation/TimeController.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "story/TriggerController.h"
#include "text/LocalizationHelper.h"
#include "ui/ScreenFade.h"
#include "ui/UIController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

static constexpr int chairs = 6;                    // in an inn; the places to get up come after them

static void Hide(const List<Handle<Object>>& buttons, int button) { if (button < buttons.Count()) buttons[button]->SetActive(false); }
static void HideCampButton() { Hide(Shown().buttonLineUp, FieldRow::Camp); }

// ---- Sitting down

void PartyController::StayAtInn(bool skipToCamped) {
    // Nothing is paid here; the gold is only looked at, in this one place, and not at all when the
    // party goes straight to camp.
    if (!skipToCamped && Scene().sceneName == "town_Dizaruz_indoors" && goldCoins < 40) {
        Variables().WarnParty("Not Enough Gold!");
        PopUp{.text = LocalizationHelper::Say("Price") + ": " + NumberText(Scene().innCost), .over = Tracker::ST->player, .offset = {0, -1}, .size = 2, .kind = PopUp::News}.Show();
        Sounds().Play(Cues::isRefused);
        return;
    }
    UIState& shown = Shown();
    ToggleLight& camp = *Tracker::ST->toggleLight;
    shown.ToggleJoystick(false);
    camp.GoOnTo(ToggleLight::Rest::Settling);
    shown.ToggleButtonLineup();
    HideCampButton();
    Hide(shown.campingButtonLineUp, CampRow::UntilHealed);
    Leader().StopPlayerMovement(true, true);
    // The screen goes dark while both routines below wait, so that nobody is seen jumping to a
    // chair.
    if (!skipToCamped) Tracker::ST->screenFade->Begin({0, 0, 0, 0}, 1, 0.6f, 0);
    if (shown.titlePopUpHolder) shown.titlePopUpHolder->DestroyChildren();
    camp.ChooseDays(-camp.daysToCamp);
    // Of the groups of camp buttons only the one for inns stays visible.
    for (int i = 0; i < camp.campGroups.Count(); ++i) camp.campGroups[i]->SetActive(i == ToggleLight::Inn);
    Run(SitAtInn(skipToCamped));
    Run(GiveInnEffects(skipToCamped));
}

Routine PartyController::SitAtInn(bool) {
    // The wait takes place even if the party goes straight to camp, as the argument is not used.
    // By then the seating has begun.
    co_await Seconds(2);
    if (const Handle<SpriteRenderer> outline = Leader().myEntityController->outlinerSpriteRenderer) outline->SetEnabled(false);
    MatchOutlinersToPlayer();                       // in camp there are none
    SetCharacterBuffPositions(false);
    Tracker::ST->timeController->SitCharacters();
}

// They are about to go out of view, and would never hear that the leader has gone.
static void LeaveTriggers(Vec2 place) {
    // The loop runs over a copy, so the scene's list may change while a trigger is being left.
    for (const Handle<TriggerController>& trigger : Scene().nearbyTriggerController.Copy())
        if (trigger && trigger->onThisTrigger) Leader().CheckTrigger(*trigger, place);
}

Routine PartyController::GiveInnEffects(bool skipToCamped) {
    Log::Line("GIVIGN INN EFFECTS");
    // Kept until the routine ends, which is after the darkness has gone.
    const Held hands = Scene().disableAllClicking.Hold();
    if (!skipToCamped) co_await Seconds(2);         // until the screen is dark
    if (Tracker::ST->torchImage) Tracker::ST->torchImage->SetEnabled(false);
    if (const Handle<SpriteRenderer> flame = Tracker::ST->toggleLight->torchAnimation) flame->object.SetActive(false);
    PlayerController& leader = Leader();
    const Vec3 lantern = Scene().lanternPosition->Position();
    // The object and pos are both set: pos is the controller's own idea of where it is, and has to
    // agree.
    leader.object.SetPosition(lantern);
    leader.pos = lantern;
    LeaveTriggers(lantern);
    Run(PlaceCharactersInLocations(lantern));
    leader.Run(leader.DetectFog(3, 0, 0.05f, PlayerController::leadersTile));
    ScreenFade& dark = *Tracker::ST->screenFade;
    // The hold on clicking lasts until the screen is clear, or until its object is switched off.
    dark.moveGoal = 0;
    while (dark.object.IsActiveInScene() && dark.currentAlpha > 0) co_await NextFrame;         // whoever spoke now would stop it
}

Routine PartyController::PlaceCharactersInLocations(Vec3 lanternPosition) {
    const Held hands = Scene().disableAllClicking.Hold();
    ShowLeader(false);
    HideCampButton();
    ToggleLight& camp = *Tracker::ST->toggleLight;
    camp.sceneController = Scene();
    Tracker::ST->camera->SetPosition(lanternPosition + Vec3(0.5f, 0.25f, -25));
    // The smallest of party, chairs and spots decides: with 7 members and 6 spots the last one
    // gets no seat.
    for (int slot = 0; slot < partyMembers.Count() && slot < std::min(chairs, Scene().innRestSpots.Count()); ++slot) {
        TakeSeat(slot, Scene().innRestSpots[slot]->Position());
        // The member was only just switched on; it gets to the end of the frame before its layer
        // and animation are changed.
        co_await EndOfFrame;
        EntityController& member = *allCharacterControllers[slot];
        SetEntityLayers(member, "Tops");
        // A stone member is put on the chair but keeps its pose.
        if (!member.entityState->petrified) member.anim->SetBool("Sitting", true);
        co_await NextFrame;
    }
    // The lantern serves as the camp's fire, and getting up finds the light to fade through this
    // handle.
    camp.campFire = Content::Template("Prefabs/Effects/lantern_1-1")->Copy(lanternPosition);
    instantSpread = true;
    camp.Run(camp.EngageCampfire());
}

void PartyController::TakeSeat(int slot, Vec3 chair) {
    Object& body = *partyMembers[slot];
    EntityController& member = *allCharacterControllers[slot];
    CombatController& fighter = *allCharacterCC[slot];
    body.SetPosition(chair);
    member.sceneController = Scene();
    // What is left of an earlier walk would otherwise draw the member off the chair.
    member.movementList.Clear();
    member.walkCounter = -2;
    fighter.SetEnabled(false);
    if (fighter.myWeapon) fighter.myWeapon->SetActive(false);
    member.followingPlayer = false;
    body.SetActive(true);
    member.SetEnabled(true);
    member.pos = chair;
    member.waitCounter = 500000;                    // it does nothing of its own meanwhile
    member.animDelay = 1;
    member.anim->SetFloat("MoveX", 1);
    member.anim->SetFloat("AnimalWalkSpeed", member.walkAnimSpeed);
    member.animalMoveSpeed = member.walkSpeed;
    member.anim->SetBool("Constantly_Idling", false);
    // The side it looks to depends on the player's x against the chair's, so the player must be in
    // place before anybody is seated.
    member.CheckFlip(Tracker::ST->player->Position().x, chair.x);
    member.FeelGround(chair);
    if (member.entityStats->myBuffer) member.entityStats->myBuffer->SetActive(false);
}

void PartyController::SetEntityLayers(EntityController& member, const std::string& layerName) {
    // The sprite, its rim mask and its lighting have to move together, or parts of one figure
    // would be drawn on different layers. Sitting uses "Tops"; getting up goes back to
    // "Characters".
    member.mySpriteRenderer->sortingLayer = layerName;
    CombatController& body = *member.combatController;
    if (body.myRimMaskRenderer) body.myRimMaskRenderer->frontLayer = body.myRimMaskRenderer->backLayer = layerName;
    if (body.myFakeLightingRenderer) body.myFakeLightingRenderer->sortingLayer = layerName;
}

// ---- Getting up

Routine PartyController::ReturnToGroupFromInnRest() {
    ToggleLight& camp = *Tracker::ST->toggleLight;
    TimeController& clock = *Tracker::ST->timeController;
    clock.StopAdvance();
    camp.GoOnTo(ToggleLight::Rest::GettingUp);
    UI().ToggleCampingUI();
    HideCampButton();
    const Held hands = Scene().disableAllClicking.Hold();
    // The camp may have no fire, or one without a light; then there is nothing to fade. The fading
    // runs beside the steps below.
    if (const Handle<PointLight> light = camp.campFire ? camp.campFire->GetInChildren<PointLight>() : nullptr) Run(FadeLantern(light, 0));
    if (const Handle<Object> musician = Shown().musicPlayer) {
        musician->Get<Animator>()->SetBool("Sitting", true);
        clock.PlayMusicCharacter(musician, false);
    }
    // This comes before the loop, in which the members set out towards the player.
    if (chairs < Scene().innRestSpots.Count()) {                // the lantern stands on a table, and the leader sat by it
        PlayerController& leader = Leader();
        leader.pos = Scene().innRestSpots[chairs]->Position();
        leader.object.SetPosition(leader.pos);
    }
    for (int slot = 0; slot < partyMembers.Count(); ++slot) {
        EntityController& member = *allCharacterControllers[slot];
        member.anim->SetBool("Sleeping", false);
        member.anim->SetBool("Sitting", false);
        // With 8 spots, slots 0 and 1 get up at spots 6 and 7; the others start from where they
        // sit.
        if (slot + chairs < Scene().innRestSpots.Count()) partyMembers[slot]->SetPosition(Scene().innRestSpots[slot + chairs]->Position());
        // Read back from the object, so it is right whether or not the member was moved.
        member.pos = partyMembers[slot]->Position();
        member.anim->speed = 3.5f;
        member.TimelineMove(Tracker::ST->player->Position());
        SetEntityLayers(member, "Characters");
    }
    // The members have a second to walk before the camp is taken down.
    co_await Seconds(1);
    camp.settling = camp.Run(camp.DisengageCampfire());
}

Routine PartyController::FadeLantern(Handle<PointLight> light, float target) {
    // The flicker is off first, so that the light's brightness is left to the loop below.
    if (const Handle<LightFlicker> flicker = light->Get<LightFlicker>()) flicker->SetEnabled(false);
    // The light may vanish during a wait, so it is tested each time round.
    while (light && light->intensity != target) {
        // The max makes the brightness land exactly on the target, which the loop needs in order
        // to end. It only dims gradually; a target above the present brightness is reached in one
        // go.
        light->intensity = std::max(target, light->intensity - Time::frame);
        co_await Seconds(0.01f);
    }
}
