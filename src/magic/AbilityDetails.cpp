/*
 * Carries out the leader's talents on the field. ChooseTalent checks and empties the leader's
 * ticker, then calls an operation whose name is put together from "Talent" and the first party
 * member's name. The talents keep little here: they write timers, flags and colours straight into
 * the leader, the creatures nearby, the camera and a material. Those that must wait between steps
 * run as routines on this component. GenerateDirectionalPointer is open to others who want an
 * arrow toward something.
 */
#include "magic/AbilityDetails.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "exploration/RandomEffectController.h"
#include "lifecycle/SettingsController.h"
#include "magic/Runes.h"
#include "platform/Content.h"
#include "platform/Graphic.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/CameraController.h"
#include "presentation/FadeToNothing.h"
#include "presentation/MoonCycleController.h"
#include "presentation/SoundNames.h"
#include "story/TriggerController.h"
#include "ui/Asked.h"
#include "ui/UIState.h"
#include "world/ContainerDataHandler.h"
#include "world/DirectionalSpawner.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"
#include <cmath>

// ChooseTalent calls by name, so an operation's spelling here has to match "Talent" plus the
// hero's name exactly.
DESCRIBE(AbilityDetails, ChooseTalent, TalentReziri, TalentVarur, TalentDuvivizir, TalentOldDuvivizir, TalentVoduraze, TalentZudero, TalentRezuzov, TalentDivaza,
         TalentZezu, TalentVeriviv, TalentVevura, TalentVevuraPhase2);

// Depth is left out: only the distance on the ground counts.
static float FromLeader(const Object& thing) { return Distance(Vec2(thing.Position()), Vec2(Leader().object.Position())); }

// Whoever leads without a talent only loses the time.
void AbilityDetails::ChooseTalent() {
    const UIState& shown = Shown();
    if (Leader().abilityTicker < 10 || !MayOpen(false, {Asked::Notice})) return;
    // The ticker is emptied before the talent is called, not after, as a talent may fill it again:
    // TalentReziri sets it to 9.5, which has to last.
    UseUp();
    // A first member named Varur leads to TalentVarur. It goes by the place in the party list, so
    // the leader has to stand first there.
    Call("Talent" + Party().partyMembers[0]->name);
    // The line-up may be too short to hold the talent's button; then the tutorial points at
    // nothing.
    Variables().tutorialObject = shown.buttonLineUp.Count() > FieldRow::Talent ? shown.buttonLineUp[FieldRow::Talent] : nullptr;
}

void AbilityDetails::UseUp() {
    const UIState& shown = Shown();
    // ChooseTalent refuses anything below 10, so zero means the full wait.
    Leader().abilityTicker = 0;
    if (shown.abilityButtonImage && shown.specialWaiting) shown.abilityButtonImage->sprite = shown.specialWaiting;
}

// Something runs out from the leader in all directions.
static void Spread(Color color) {
    const Handle<Object> ripple = Content::Template("Prefabs/Spells/ripple_pulse_1-1")->Copy(Leader().object.Position());
    for (const Handle<SpriteRenderer>& ring : ripple->GetAll<SpriteRenderer>(true)) ring->color = color;
}

// Ore yields more for a while.
void AbilityDetails::TalentVarur() {
    // Set, not added to: a second use starts the ten anew and does not lengthen them.
    oreBoostTimer = 10;
    Spread({0.9f, 0.65f, 0.4f, 1});
    Sounds().Play(Cues::earthTrembles, 0.75f);
}

void AbilityDetails::TalentReziri() {
    CameraController& camera = *Tracker::ST->cameraController;
    // A zoom that is still under way is stopped first, or two routines would move the same camera.
    camera.zoomIE.Stop();
    camera.cameraIsZoomed = !camera.cameraIsZoomed;
    // 2 is also what the field starts with, so closing the view brings back the usual range.
    zoomLightRangeBonus = camera.cameraIsZoomed ? 6 : 2;
    camera.zoomIE = Run(camera.cameraIsZoomed ? camera.ZoomToNewPosition(CameraController::wideView, 1.25f, false) : camera.ZoomToNewPosition(Tracker::ST->settingsController->trueZoomValue, 3, false));
    if (camera.cameraIsZoomed) {
        // Half a second short of the 10 that ChooseTalent asks for. Closing the view leaves the
        // ticker at zero, so the next look costs the full wait.
        Leader().abilityTicker = 9.5f;                // it may be closed again at once
        SpreadMist(SceneController::sceneController->humidtyLevel);
    }
}

// Over the wider view too.
void AbilityDetails::SpreadMist(float humidity) const {
    // Humidity serves directly as alpha: at 0.4 the mist is white and four tenths opaque. In dry
    // air nothing is touched, and parts that are already active stay so.
    const Handle<SpriteRenderer> mist = Shown().fogMaskRenderer;
    if (!mist || humidity <= 0) return;
    // At most the first four children are used, and fewer if the mask has fewer.
    for (int i = 0; i < std::min(4, mist->object.ChildCount()); ++i) {
        mist->object.Child(i)->SetActive(true);
        if (const Handle<SpriteRenderer> part = mist->object.Child(i)->Get<SpriteRenderer>()) part->color = {1, 1, 1, humidity};
    }
}

// ---- Creatures around

// Townsfolk are no braver than monsters.
void AbilityDetails::TalentDuvivizir() {
    // The loop goes over a copy, so it stays valid if creatures join or leave the list while they
    // are being frightened.
    for (const Handle<EntityController>& creature : Scene().nearbyEntityController.Copy()) {
        // A creature exactly 4 away is still frightened. Handles may be empty, hence the first
        // test.
        if (!creature || creature->entityState->petrified || FromLeader(creature->object) > 4) continue;
        creature->Run(creature->TemporaryFear(3, 3));
        creature->entityState->pursuing = false;
    }
    Spread({0.7f, 0.3f, 0.5f, 1});
    Sounds().Play(Cues::darknessGrows, 0.75f);
}

void AbilityDetails::TalentOldDuvivizir() { Run(TalentOldDuvivizirIE()); }

Routine AbilityDetails::TalentOldDuvivizirIE() {
    Sounds().Play(Cues::trackIsFound, 1);
    // The creatures are gathered after this pause, so whoever is near by then is woken.
    co_await Seconds(0.25f);
    for (const Handle<EntityController>& creature : Scene().nearbyEntityController.Copy()) {
        if (!creature || !creature->isMonster || !creature->entityState->canBeForcedAwake) continue;
        creature->WakeUp();
        creature->alertTimer = 4;
        creature->entityState->hidden = false;
        // A fade already running would work against the new one. The new one is handed the present
        // alpha, so that it can go on from there.
        creature->fadeIE.Stop();
        creature->fadeIE = creature->Run(creature->Fade(2, 1, creature->mySpriteRenderer->color.a));
        if (creature->myShadowSpriteRenderer) creature->myShadowSpriteRenderer->SetEnabled(true);
    }
}

void AbilityDetails::TalentRezuzov() {
    // Hiding ends before the delayed part starts, as that part is meant to draw attention.
    if (Leader().myEntityController->entityState->hidden) Leader().StealthBypass(false);
    Run(TalenRezuzovDelay());
}

// For one frame there is nobody who could be overlooked less.
Routine AbilityDetails::TalenRezuzovDelay() {
    EntityController& leader = *Leader().myEntityController;
    // The old value is kept here and put back after the end of the frame. In between, the pursuits
    // started below can meet the lowered one.
    const float hidden = std::exchange(leader.hideValue, -100);
    Sounds().Play(Cues::roars, 0.75f);
    const Layers walls = Layers::Named({"Obstructions", "Ceiling"});
    for (const Handle<EntityController>& creature : Scene().nearbyEntityController.Copy()) {
        // Sleepers are left alone: this talent provokes those who are awake and does not wake
        // anybody.
        if (!creature || creature->isTownsfolk || creature->isHero || creature->entityState->petrified || creature->entityState->sleeping) continue;
        // A wall or ceiling on the straight line between the two keeps a creature from noticing.
        if (Physics::IsBlocked(leader.object.Position(), creature->object.Position(), walls)) continue;
        creature->alertTimer = 4;
        creature->taunted = true;
        creature->Run(creature->InitiatePursuitAttention("Attention2", true));
    }
    co_await EndOfFrame;
    leader.hideValue = hidden;
    co_await Seconds(0.3f);
    Sounds().Play(Cues::isSpotted);
}

void AbilityDetails::TalentZudero() {
    Leader().dontWakeTimer = 5;
    Spread({0.5f, 0.7f, 1, 1});
    Sounds().Play(Cues::lutePlays);
    const PartyController& party = Party();
    // Member and entry in allCharacterCC are matched by index, so both lists have to keep the same
    // order.
    for (int i = 0; i < party.partyMembers.Count(); ++i)
        Run(Tracker::ST->randomEffectController->AttachEffect(party.partyMembers[i], party.allCharacterCC[i], 3, {"modManaRegen", "modHealthRegen"}, "ZuderoTalent", 0, 9999, "buff_music", 2, 1));
}

// ---- Eyes for what others do not see

static Material& Sight() { return *Tracker::ST->cameraController->lightRenderMaterial; }

// The drier the air, the farther.
void AbilityDetails::TalentVoduraze() { Sight().SetFloat("_AmIInCombat", Sight().GetFloat("_AmIInCombat") > 0 ? 0 : 5 - 4 * Scene().humidtyLevel); }

// Zero is the off state that TalentVoduraze tests for. Switched on, the value is 5 - 4 * humidity:
// 5 in dry air, 3 at a humidity of 0.5.
void AbilityDetails::ResetTalents() { Sight().SetFloat("_AmIInCombat", 0); }

void AbilityDetails::TalentDivaza() {
    // Without a container for runes there is neither arrow nor sound, though ChooseTalent has
    // already emptied the ticker.
    if (!Scene().containerDataHandler->runeContainerTransform) return;
    const List<Vec3> places(newList);
    for (const Handle<MoonCycleController>& rune : GetInteractableRunes()) GenerateDirectionalPointer(places, rune->object, {1, 1, 1}, 30);
    for (const Handle<FadeToNothing>& symbol : Scene().runeSymbols) {
        symbol->SetEnabled(true);
        symbol->objectAlpha = {0, 1, 1, 1};
    }
    Sounds().Play(Cues::earthTrembles, 0.75f);
}

// Areas that only wait for somebody to come by hide nothing.
static bool IsHidden(Vec2 from, Vec2 thing) {
    // One hit that has neither a trigger nor a spawner is enough to hide the thing; hits with
    // either are passed over.
    for (const Physics::Hit& hit : Physics::LineAll(from, thing, Layers::Named({"Ignore Raycast"})))
        if (!hit.Thing().Get<TriggerController>() && !hit.Thing().Get<DirectionalSpawner>()) return true;
    return false;
}

void AbilityDetails::GenerateDirectionalPointer(const List<Vec3>& exitPositions, Handle<Object> exit, Vec3 spellWidth, float senseCap) {
    const Vec3 goal = exit->Position(), start = Leader().object.Position();
    // The place is added before distance and sight are tested, so the list also names things that
    // get no arrow.
    exitPositions.Add(goal);
    const Vec2 way = Vec2(goal) - Vec2(start);
    // With a sense limit of 40 and a cap of 30, things up to 30 away are pointed at; a limit below
    // zero counts as zero.
    const float sense = Clamp(float(Scene().senseLimit), 0.f, senseCap);
    if (Length(way) > sense || IsHidden(start, goal)) return;
    const Handle<Object> arrow = Content::Template("Prefabs/Spells/scanner_1-1")->Copy(start);
    arrow->Get<SpriteRenderer>()->color = Length(way) < 5 ? Color{0, 1, 1, 1} : Color{1, 0, 0, 1};
    // Radians become degrees: a goal straight above gives 90, one to the right 0.
    arrow->SetRotation(Turn::Degrees(std::atan2(way.y, way.x) * 57.29578f));
    arrow->SetLocalScale(spellWidth);
    // At double time scale the fade speed is halved, so the arrow stays as long for the player. At
    // zero it is left alone, as dividing would fail.
    if (Time::scale > 0) arrow->Get<FadeToNothing>()->fadeSpeed /= Time::scale;
}
