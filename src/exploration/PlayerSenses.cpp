/*
 * Decides what the party notices around it: secrets, toggles, creatures and containers. The checks
 * go through copies of the scene's nearby lists, add skill, a bonus for what the party has its
 * mind on and a roll, and compare the sum with a difficulty. What they find is recorded on the
 * thing itself, and that record keeps later calls from finding it again. A secret gets a single
 * try, a creature has to wait between tries, and toggles and containers are rolled for anew at
 * each call.
 */
#include "exploration/PlayerController.h"
#include "core/ParserLevels.h"
#include "core/Services.h"
#include "core/SkillsHolder.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "magic/AbilityDetails.h"
#include "magic/SpellDetails.h"
#include "platform/Camera.h"
#include "platform/Material.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "story/TriggerController.h"
#include "text/MessageQueuer.h"
#include "ui/UIController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"
#include "world/SecretBase.h"
#include "world/SecretController.h"
#include "world/StashBase.h"
#include "world/StashController.h"
#include "world/ToggleBase.h"
#include "world/ToggleController.h"
#include "world/TrapController.h"

static float Roll() { return float(Random::Whole(0, 11)); }
static bool IsMapShown(const UIController& shown) { return shown.mapCamera && shown.mapCamera->IsActiveAndEnabled(); }

// Secrets and toggles wait while something is being disarmed; creatures and containers are held up
// by the map alone.
bool PlayerController::IsElsewhere() const { return IsMapShown(*uiController) || IsOn(Shown().disarmController); }
bool PlayerController::IsHiddenBy(Layers layers, Vec2 place) const { return Physics::IsBlocked(object.Position(), place, layers); }
float PlayerController::FromHere(Vec2 place) const { return Distance(Vec2(object.Position()), place); }

// ---- Secrets and toggles

void PlayerController::SecretsSpotCheck() {
    if (IsElsewhere()) return;
    for (const Handle<SecretController>& secret : SceneController::sceneController->nearbySecretController.Copy()) if (secret) Spot(*secret);
}

void PlayerController::Spot(SecretController& secret) {
    SecretBase& record = *secret.thisSecret;
    const Handle<TriggerController> trigger = secret.triggerController;
    // A secret already found gets another try only if its trigger is never disabled, and even then
    // not after an attempt.
    if (record.attempted || (record.found && !(trigger && trigger->neverDisable))) return;
    const float roll = Roll();
    float keenness = partySpot + partyController->spotSecrets;
    if (const Handle<TrapController> trap = trigger ? trigger->trapLink : nullptr) {
        // For a trap, the trap's own difficulty and the party's eye for traps replace the values
        // for common secrets.
        keenness = partySpot + partyController->spotTraps;
        secret.difficulty = float(trap->difficulty);
    }
    const Vec2 place = secret.object.Position();
    // With its mind on secrets, the party sees one tile farther: a spotDistance of 5 then reaches
    // to 6.
    if (IsHiddenBy(fogMask, place) || FromHere(place) - (partyController->spotSecrets > 0 ? 1 : 0) > spotDistance) return;
    // Set only once the place is near and in plain view, so walking past behind a wall of fog does
    // not use up the single try.
    record.attempted = true;
    // A tie is enough: difficulty 15 is met by a keenness of 8 and a roll of 7.
    if (secret.difficulty <= keenness + roll) secret.SecretFound();
}

void PlayerController::TogglesSpotCheck() {
    if (IsElsewhere()) return;
    for (const Handle<ToggleController>& toggle : SceneController::sceneController->nearbyToggleController.Copy()) {
        if (!toggle || !toggle->canBeSpotted || toggle->toggleBase->seen) continue;
        const Vec2 place = toggle->object.Position();
        // A failure leaves no record, so a party that stays near will be rolled for again.
        if (partySpot + partyController->spotSecrets + Roll() >= toggle->spotDifficulty && FromHere(place) <= spotDistance && !IsHiddenBy(fogMask, place)) toggle->SawThis();
    }
}

// ---- Creatures

static float Awareness(const EntityStats& hero) { return Parser::GetSkillLvl(hero, hero.skillsHolder->mySkills, "Awareness"); }

// On the road partySpot counts; in camp it is left out and the watching members add up. With a
// roll of 6, a bonus of 1 and two watchers of Awareness 4 and 3, the result is 15, or 20 by the
// light spell. Without a watcher only the roll and the light remain.
float PlayerController::LookForCreatures() const {
    float keenness = Roll() + (Tracker::ST->spellDetails->IsThere("LightSpell") ? 5.f : 0.f);
    if (!Camps()) return keenness + partySpot;
    for (const Handle<EntityController>& member : partyController->allCharacterControllers)
        if (member->entityState->watching) keenness += Awareness(*member->entityStats) + partyController->spotMonsters;
    return keenness;
}

void PlayerController::EnemySpotCheck() {
    if (IsMapShown(*uiController)) return;
    for (const Handle<EntityController>& creature : SceneController::sceneController->nearbyEntityController.Copy()) {
        if (!creature) continue;
        // Asked anew for each creature, so one bad roll does not hide a whole group.
        const float keenness = LookForCreatures();
        if (creature->entityState->spotAttempted > 0 || IsHiddenBy(spotMask, creature->object.Position())) continue;
        // Holds off the next try for as long as the value is above zero. It is raised only for a
        // creature in view; one behind cover keeps its chance.
        creature->entityState->spotAttempted += 5;
        // With a hideValue of 8 and level 3, a keenness of 11 is enough.
        if (creature->isMonster && keenness >= creature->hideValue + creature->entityStats->LVL) Unveil(*creature);
    }
}

void PlayerController::Unveil(EntityController& monster) {
    const Material* look = monster.mySpriteRenderer->ShownMaterial();
    // The running fade is stopped before its handle is replaced, so that two of them do not work
    // on one sprite. The new one is given the present _ShaderAlpha, or 1 without a material.
    monster.fadeIE.Stop();
    monster.fadeIE = monster.Run(monster.Fade(2, 1, look ? look->GetFloat("_ShaderAlpha") : 1));
    if (monster.myShadowSpriteRenderer) monster.myShadowSpriteRenderer->SetEnabled(true);
    EntityState& state = *monster.entityState;
    // Must come before the flags are cleared, since it asks whether the monster was still unseen.
    if ((state.unnoticed || state.hidden) && Camps()) PointOut(monster);
    state.unnoticed = state.hidden = false;
}

// The watch cries out, and the sharper its eyes, the finer it points.
void PlayerController::PointOut(EntityController& monster) {
    // Once pointed out, it is easier to notice later; 3 becomes 0, not -2.
    monster.hideValue = Clamp(monster.hideValue - 5, 0.f, 9999.f);
    Sounds().Play(Cues::isSpotted);
    const Handle<EntityStats> watch = Shown().keepWatcher ? Shown().keepWatcher->Get<EntityStats>() : nullptr;
    const float keenness = watch ? Awareness(*watch) : partySpot;
    // Keenness 4 gives 2.5 and 20 gives 0.5; anything from 2 down to just above zero gives the
    // full 5.
    Tracker::ST->abilityDetails->GenerateDirectionalPointer(newList, monster.object, {3, Clamp(10 / keenness, 0.5f, 5.f), 1}, 99);
}

// ---- Containers

static bool HoldsSomething(const StashController& stash) {
    // Slots may be empty handles, so the length of the list alone says nothing.
    for (const Handle<Object>& item : stash.itemsInContainer) if (item) return true;
    return false;
}

// What the party has its mind on, it sees sooner.
static float FocusOn(StashController::StashType kind) {
    const PartyController& party = Party();
    return kind == StashController::StashType::Ore ? party.spotOre : kind == StashController::StashType::Ingredient ? party.spotIngredients : party.spotItems;
}

void PlayerController::StashSpotCheck() {
    if (IsMapShown(*uiController)) return;
    for (const Handle<StashController>& stash : SceneController::sceneController->nearbyStashController.Copy()) {
        if (!stash || !HoldsSomething(*stash) || IsOn(stash->highlighter) || stash->stashBase->buried || stash->stashBase->found) continue;
        const Vec2 place = stash->object.Position();
        // Only fog on the container's own tile hides it; unlike the other checks, this one does
        // not test the line from the leader.
        if (Physics::At(place, fogMask)) continue;
        // The range is the container's own, not spotDistance.
        if (FromHere(place) > stash->rangeToSee || partySpot + FocusOn(stash->m_StashType) + Roll() < float(stash->difficulty)) continue;
        if (stash->highlighter) stash->highlighter->SetActive(true);
        // Keeps the find from being entered in the log a second time.
        stash->stashBase->found = true;
        messageQueuer->logBook.Add(messageQueuer->GetMessage(MessageQueuer::MessageType::SpottedStash, partyController->allCharacterStats[0]->displayName, "", "", ""));
    }
}
