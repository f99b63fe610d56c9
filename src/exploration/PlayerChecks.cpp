#include "exploration/PlayerChecks.h"
#include "combat/CombatController.h"
#include "combat/FeatController.h"
#include "core/GameVariables.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "magic/SpellDetails.h"
#include "platform/Animator.h"
#include "platform/NotBuilt.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/DayNightController.h"
#include "presentation/SoundController.h"
#include "rules/EntityStats.h"
#include "story/TriggerController.h"
#include "world/ArcaneController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

DESCRIBE(PlayerChecks, ToggleStealth, StealthBypass);

// ---- Creatures in view

void PlayerChecks::CheckCreature(EntityController& creature) {
    const SceneController& scene = **SceneController::sceneController;
    const bool isBoss = scene.cutsceneWithCombat && creature.entityStats && creature.entityStats->isBoss;
    if (!isBoss && (Time::scale == 0 || (IsClickingOff() && !gameVariables->myVariables->firstIntro))) return;
    creature.skillCheckTimer += Time::frame;
    if (creature.isMonster && !creature.entityState->sleeping && combatSafety < 0 && creature.entityState->combatSafety < 0 && IsTouched(creature)) MeetMonster(creature, isBoss);
    BeWatched(creature);
    WakeSleeper(creature);
    CheckForFleeing(creature);
}

bool PlayerChecks::IsTouched(const EntityController& creature) const {
    const Vec2 place = creature.object.Position();
    if (myCollider && myCollider->Bounds().Contains(place)) return true;
    const PartyController& party = *Tracker::ST->partyController;
    for (int i = 1; i < party.partyMembers.Count(); ++i)
        if (const Handle<BoxCollider> body = party.allCharacterControllers[i]->myCollider; body && !party.allCharacterCC[i]->isDead && body->Bounds().Contains(place)) return true;
    return false;
}

void PlayerChecks::MeetMonster(EntityController& monster, bool isBoss) {
    if (enteringBattle || gameVariables->allDied || (IsClickingOff() && !isBoss)) return;
    EntityState& leader = *myEntityController->entityState;
    if (leader.hidden) monster.SpotCheck(*myEntityController);
    if (leader.hidden && !isBoss && !monster.entityState->pursuing) return;
    const bool isEthereal = monster.combatController && monster.combatController->featController && monster.combatController->featController->m_BodyType == FeatController::BodyType::Incorporeal;
    if (monster.entityState->petrified || (Tracker::ST->spellDetails->etherwalkTimer < 1 && !isBoss && !isEthereal)) return;
    notBuilt("PlayerController::LoadBattle");
    combatSafety = 5;                               // it lets go of the party for a while
}

void PlayerChecks::BeWatched(EntityController& creature) {
    EntityState& state = *creature.entityState;
    Animator& anim = *creature.anim;
    if (creature.spotTimeOutTimer != 0 || state.sleeping || state.petrified || creature.isHero || !(state.watching || creature.isLivestock)) return;
    if (anim.GetBool("Idling") || anim.GetBool("Working")) return;
    state.spottedPlayer = creature.SpotCheck(*myEntityController);
    if (state.spottedPlayer) {
        if (!state.pursuing && !creature.isLivestock && !anim.GetBool("GoingToSleep")) Run(creature.InitiatePursuitAttention("Attention2", false));
    } else if (state.pursuing && !creature.isLivestock) {
        state.pursuing = false;
        creature.animDelay = 0;
        creature.AddInterestMarker("Attention3");
        for (const char* parameter : {"MoveX", "Idling", "Working"}) anim.SetFloat(parameter, 0);
        SoundController& sounds = *Tracker::ST->soundController;
        sounds.Play(sounds.alertSounds, 1, 0.3f);
        creature.movementList.Clear();
        creature.walkCounter = -1;
    }
}

void PlayerChecks::WakeSleeper(EntityController& sleeper) {
    const EntityState& state = *sleeper.entityState;
    if (!state.sleeping || !state.proximityWake || dontWakeTimer > 0) return;
    const int rule = state.dayNightSleepWake;
    const bool isNight = dnController->dayNightLog == "Night";
    if (rule != 0 && !(isNight && (rule == 2 || rule == 4))) return;
    if (Distance(Vec2(object.Position()), Vec2(sleeper.object.Position())) > state.wakeProximity) return;
    sleeper.WakeUp();
    Run(sleeper.BecomeNoticedAfterAwake());
}

void PlayerChecks::CheckForFleeing(EntityController&) { notBuilt("PlayerController::CheckForFleeing"); }

// ---- Hidden things, and places where something happens

void PlayerChecks::SecretsSpotCheck() { notBuilt("PlayerController::SecretsSpotCheck"); }
void PlayerChecks::TogglesSpotCheck() { notBuilt("PlayerController::TogglesSpotCheck"); }
void PlayerChecks::EnemySpotCheck() { notBuilt("PlayerController::EnemySpotCheck"); }
void PlayerChecks::StashSpotCheck() { notBuilt("PlayerController::StashSpotCheck"); }
void PlayerChecks::CheckTrigger(TriggerController&, Vec2) { notBuilt("PlayerController::CheckTrigger"); }
void PlayerChecks::CheckArcaneTrigger(ArcaneController&, Vec2) { notBuilt("PlayerController::CheckArcaneTrigger"); }

// ---- Sneaking

void PlayerChecks::ToggleStealth() { StealthBypass(true); }
void PlayerChecks::StealthBypass(bool) { notBuilt("PlayerController::StealthBypass"); }
