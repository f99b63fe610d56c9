/*
 * Decides what a creature notices and how it reacts. SpotCheck sets the target's hide value
 * against the creature's keenness and notes in lastHit what stood between; InitiatePursuit uses
 * the same field to stop at safe walls. Sleep runs in halves: PutToSleep and WakeUp start a change
 * through animator flags, and EndOfGoToSleep and EndOFAwaken complete it by switching
 * entityState->sleeping. Between the halves, GoingToSleep blocks a pursuit. Stealth, stone and
 * death write to the same EntityState and animator, which have to agree.
 */
#include "platform/Meanwhile.h"
#include "world/EntityController.h"
#include "combat/CombatController.h"
#include "combat/FeatController.h"
#include "core/GameVariables.h"
#include "core/ParserLevels.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "lifecycle/StatTracker.h"
#include "magic/SpellDetails.h"
#include "platform/Animator.h"
#include "platform/Content.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "presentation/DayNightController.h"
#include "presentation/EntityShadow.h"
#include "presentation/FakeRimLighting.h"
#include "presentation/SoundController.h"
#include "presentation/SoundNames.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "rules/Leveler.h"
#include "world/EntityState.h"
#include "world/SceneController.h"
#include "world/SpawnController.h"
#include "world/SpawnEntites.h"

static float FlatDistance(const Object& a, const Object& b) { return Distance(Vec2(a.Position()), Vec2(b.Position())); }

// ---- Seeing

bool EntityController::SpotCheck(EntityController& spotTarget) {
    // Comes before the early return, so the target's hideValue is fresh even when this creature is
    // too busy to look.
    spotTarget.CalulateHideValue(spotTarget.object.name == "Player");
    if (entityState->fleeing || anim->GetBool("Idling") || anim->GetBool("Working")) return false;

    // Keenness is taken off the difficulty of the check below. An alerted monster of level 3.7
    // under LightSpell has 5 + 5 + 3 = 13, the level losing its fraction. Asleep, not alerted and
    // without the spell it has 3 - 10 = -7, which makes the check 7 harder.
    float keenness = (entityState->alerted ? 5.f : 0.f) - (entityState->sleeping ? 10.f : 0.f);
    lastHit.clear();
    const SpellDetails& spells = *Tracker::ST->spellDetails;
    if (spells.IsThere("LightSpell")) keenness += 5;
    if (entityStats->isMonster) keenness += float(int(entityStats->LVL));

    const ToggleLight& torch = *Tracker::ST->toggleLight;
    Layers mask = Camps() ? Variables().campfireMask : attackMask;
    if (isMonster) mask = mask | Layers::Named({"TransparentFX"});
    // Replaces the whole mask, including the layer just added for monsters.
    if (spottingUnblockable) mask = unblockableMask;
    const auto between = Physics::Line(object.Position(), spotTarget.object.Position(), mask);
    if (between) lastHit = between->Thing().name;
    const float range = spotDistance - (torch.torchStatus ? 0 : 1);
    // Set before the tests, so a failed try leaves 1 here; a success raises it to 5.5.
    spotTimeOutTimer = 1;
    if (between || FlatDistance(object, spotTarget.object) > range) return false;

    const FeatController* nature = combatController ? combatController->featController.OrNull() : nullptr;
    const float etherwalk = spells.etherwalkTimer < 1 && nature && nature->m_BodyType != FeatController::BodyType::Incorporeal ? 1000 : 0;
    if (!Tracker::ST->leveler->SkillCheck(object, etherwalk + spotBoost + spotTarget.hideValue - keenness, "Awareness", 1, false, true)) return false;

    spotTimeOutTimer = 5.5f;
    // Only a creature that was neither pursuing nor alerted, and whose alertTimer has run out,
    // starts the timer and may sound the cue. The return below sets alerted in either case.
    if (!entityState->pursuing && !entityState->alerted && alertTimer <= 0) {
        alertTimer = 4;
        if (!isLivestock && !isTownsfolk && !isWanderer) Sounds().Play(Cues::isSpotted, 0.5f);
    }
    return entityState->alerted = true;
}

// Without asPlayer the value is hideMod alone. With it the sum starts over from torchLight, so
// hideMod still counts once: torchLight 3, standing still and hideMod 1 give 3 + 2 + 1 = 6, plus
// the Stealth skill when hidden.
void EntityController::CalulateHideValue(bool asPlayer) {
    hideValue = hideMod;
    if (!asPlayer) return;
    const PartyController& party = Party();
    hideValue = Tracker::ST->toggleLight->torchLight;
    if (entityState->hidden)
        hideValue += entityStats->isMonster ? Parser::GetSkillLvl(*entityStats, entityStats->skillsHolder->mySkills, "Stealth")
                                            : party.GetSharedSkill(party.partyMembers[0], "Stealth", false, false);
    const bool moves = object.name == "Player" ? Leader().currentlyMoving : currentlyMoving;
    if (!moves) hideValue += 2;
    hideValue += hideMod;
}

void EntityController::AddInterestMarker(const std::string& markerName) {
    // Read before the old marker is destroyed, since its name decides whether this call only takes
    // it away.
    const bool wasShown = actionAlert && actionAlert->name == markerName;
    if (actionAlert) actionAlert->Destroy();
    actionAlert = {};
    // Attention2 and Attention4 pass at the 4 that SpotCheck puts into alertTimer, but no longer
    // at 3.9. The old marker is gone by now either way.
    if (wasShown || ((markerName == "Attention2" || markerName == "Attention4") && alertTimer <= 3.9f)) return;
    const Handle<Object> marker = Content::Template("Prefabs/Highlighters/" + markerName);
    if (!marker) return;
    actionAlert = marker->Copy(object.Position());
    actionAlert->SetParent(object);
    actionAlert->SetLocalScale({0.4f, 0.4f, 0.4f});
    actionAlert->SetLocalPosition({0, 1, 0});
    actionAlert->name = markerName;
}

// ---- After the party

Routine EntityController::InitiatePursuitAttention(std::string markerName, bool ignoreLvl) {
    if (anim->GetBool("GoingToSleep")) co_return;
    const int partyLevel = Party().AssessPartyLevel(false);
    // Whole-number division drops the rest: party level 14 gives 14 / 5 * 4 = 8, so level 9 gives
    // chase and level 8 does not. Below party level 5 the bound is 0.
    if (entityStats->LVL > float(partyLevel / 5 * 4) || ignoreLvl) {
        AddInterestMarker(markerName);
        WakeUp();
        co_await Seconds(1);
        // The position is read after the wait, so the chase heads for where the player stands
        // then.
        InitiatePursuit(Tracker::ST->player->Position(), true);
    } else {
        AddInterestMarker("Attention4");
        spotTimeOutTimer = -10;
    }
}

// Some places are safe: their walls keep monsters out, and they give up when the party goes behind them.
void EntityController::InitiatePursuit(Vec3 targetLoc, bool isPursuing) {
    const Vec3 start = object.Position();
    if (const auto between = Physics::Line(start, targetLoc, unblockableMask)) lastHit = between->Thing().name;
    else if (const auto there = Physics::At(HalfEven(Vec2(targetLoc)), unblockableMask)) lastHit = there->Thing().name;
    // Leaves before the animator flags and the path are touched; only pursuing is dropped.
    if (lastHit == "MonsterBlockers") {
        entityState->pursuing = false;
        Log::Line("Player entered safe area");
        return;
    }
    if (anim->GetBool("GoingToSleep")) return;
    pickAction = false;
    entityState->pursuing = isPursuing;
    FindWay(HalfEven(Vec2(start)), targetLoc, true);
    for (const char* flag : {"Idling", "Working", "Constantly_Idling"}) anim->SetBool(flag, false);
    if (SamePlace(start, targetLoc)) movementList.Clear();
    if (movementList.Count() > 1) {
        const List<Vec2> backwards(newList);
        // Turns the path round and, with three or more points, leaves out the first: A, B, C
        // becomes C, B, while A, B becomes B, A. walkCounter then points at the last entry, 1 in
        // both examples.
        for (int i = movementList.Count() - 1, last = movementList.Count() == 2 ? 0 : 1; i >= last; --i) backwards.Add(movementList[i]);
        movementList = backwards;
        walkCounter = movementList.Count() - 1;
        anim->SetFloat("AnimalWalkSpeed", walkAnimSpeed);
        animalMoveSpeed = walkSpeed;
    } else {
        movementList.Clear();
        ChooseAction();
    }
    currentlyMoving = true;
}

// ---- Sleep

void EntityController::PutToSleep() {
    // The sleeping flag is not set here but in EndOfGoToSleep, so until then SpotCheck does not
    // count the creature as asleep.
    if (object.name == Progress().petName || entityState->fleeing || currentlyMoving || entityState->sleeping) return;
    for (const char* flag : {"Waking", "Idling", "Working", "Constantly_Idling", "Sleeping"}) anim->SetBool(flag, false);
    anim->SetBool("GoingToSleep", true);
    if (object.IsActiveInScene()) Run(ToggleEnhanceLight(false, 0.25f));
}

void EntityController::EndOfGoToSleep() {
    anim->SetBool("GoingToSleep", false);
    anim->SetBool("Sleeping", true);
    anim->SetBool("Waking", false);
    entityState->sleeping = true;
    entityState->pursuing = false;
    if (!entityState->shadowWhileSleeping) {
        if (entityShadows && entityShadows->fakeRimLighting) entityShadows->fakeRimLighting->object.SetActive(false);
        if (myShadowSpriteRenderer) myShadowSpriteRenderer->SetEnabled(false);
    }
    if (hideWhenAlseep) entityState->unnoticed = true;
    transitioningToSleep = false;
}

// Only starts the waking: sleeping stays true until EndOFAwaken, and the Waking flag turns away a
// second call in between. On one who is awake it does nothing, so InitiatePursuitAttention can
// call it without asking.
void EntityController::WakeUp() {
    if (!entityState || !anim || !entityState->sleeping || anim->GetBool("Waking")) return;
    const Handle<SpawnEntites>& marks = SceneController::sceneController->spawnEntities;
    if (marks && marks->spawnController && marks->spawnController->spawnChooser.Contains(object)) return;
    anim->SetBool("Waking", true);
    if (entityState->lightDelay > 0) Run(ToggleEnhanceLight(true, entityState->lightDelay));
    else if (enhanceLight) enhanceLight->object.SetActive(true);
}

void EntityController::EndOFAwaken() {
    anim->SetBool("Waking", false);
    anim->SetBool("Sleeping", false);
    entityState->sleeping = false;
    // Follows the creature's own sprite, so one that is not drawn gets no shadow either.
    if (!entityState->shadowWhileSleeping && myShadowSpriteRenderer) myShadowSpriteRenderer->SetEnabled(mySpriteRenderer->IsEnabled());
}

void EntityController::SleepAfterIdle() {
    if (!entityState->sleepAfterIdle) return;
    anim->SetEnabled(true);
    anim->SetBool("Idling", false);
    anim->SetBool("Sleeping", true);
    entityState->sleeping = true;
    entityState->pursuing = false;
}

void EntityController::CheckForRandomSleepWake() {
    if (currentlyMoving || (!randomSleepTime && !randomWakeTime)) return;
    const float time = Clock().currentTimeOfDay;
    // Night runs over midnight: with sleepTime 22 and wakeTime 6, both 23 and 3 are night, 6 and
    // 12 are day. This needs sleepTime to be later than wakeTime; with 1 and 9 every hour would be
    // night.
    const bool isItsNight = time >= sleepTime || time < wakeTime;
    if (randomSleepTime && !entityState->sleeping && isItsNight) PutToSleep();
    if (randomWakeTime && entityState->sleeping && !isItsNight) WakeUp();
}

Routine EntityController::BecomeNoticedAfterAwake() {
    co_await Seconds(1.25f);
    entityState->unnoticed = false;
}

Routine EntityController::ToggleEnhanceLight(bool toggleValue, float waitTime) {
    co_await Seconds(waitTime);
    if (enhanceLight) enhanceLight->object.SetActive(toggleValue);
}

// ---- Fear, hiding, stone

Routine EntityController::TemporaryFear(float fearToAdd, float timeToBeAfraid) {
    const Meanwhile flees(entityState, &EntityState::fleeing);
    // The same amount is added and later taken off, so fears that overlap add up and end
    // separately.
    fleeBalance += fearToAdd;
    co_await Seconds(timeToBeAfraid);
    fleeBalance -= fearToAdd;
}

void EntityController::SetFleeLevels() {
    if (!canFlee) { fleeBalance = -1; return; }
    // Whole-number division again: party level 16 gives 16 / 3 * 2 = 10. Level 3 then gets 10 - 3
    // - 5 = 2, and level 8 gets 0 in place of -3. Above level 10 fleeBalance keeps its value.
    const float feared = float(Party().AssessPartyLevel(false) / 3 * 2);
    if (entityStats->LVL <= feared) fleeBalance = Clamp(feared - entityStats->LVL - 5, 0.f, 5.f);
}

void EntityController::ToggleStealth(bool playSound) {
    const bool hides = !entityState->hidden;
    SoundController& sounds = Sounds();
    if (playSound) sounds.Play(hides ? Cues::somebodyHides : Cues::somebodyShows, 0.5f);
    if (entityShadows) {
        // Uses stealthMod before the next line changes it: hiding with stealthMod 1 gives 0.5,
        // where the other order would give 0.05.
        entityShadows->shadowFadeAmount = hides ? entityShadows->stealthMod * 0.5f : 1;
        entityShadows->stealthMod = hides ? 0.1f : 1;
    }
    Run(Fade(1, hides ? 0 : 1, hides ? 1 : 0));
    entityState->sneaking = hides;
    animalMoveSpeed = hides ? 1.75f : 3.5f;
    anim->speed = hides ? 0.5f : 1;
    entityState->hidden = hides;
    // Comes last because it reads the hidden flag set just above.
    CalulateHideValue(true);
}

bool EntityController::CheckPetrifiedState() {
    if (entityState->petrified) {
        entityState->sleeping = entityState->pursuing = false;
        anim->SetBool("Sleeping", false);
        anim->SetBool("Petrified", true);
        if (entityStats && !Party().allCharacterControllers.Contains(*this)) Show(entityStats->myBuffer, true);     // nobody walks through a statue
    }
    return entityState->petrified;
}

// The fallen lie on battlefields only. Elsewhere they are out of sight, or sleep by the fire.
void EntityController::SetDead(bool isDead) {
    // State, fight and animator are set together. Outside combat the animator's flag becomes false
    // even for the dead.
    entityState->dead = isDead;
    if (combatController) combatController->isDead = isDead;
    anim->SetBool(ParameterIds::isDead, isDead && inCombat);
}

void EntityController::Die() {
    SetDead(true);
    // Counts each call for a hero, so Die must run once per death; SetDead alone leaves the count
    // as it is.
    if (isHero) ++Progress().statTracker->deaths;
    ClearDeadCampRoles();
}
