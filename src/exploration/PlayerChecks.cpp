/*
 * Decides, creature by creature, what the leader's nearness brings about in this frame.
 * CheckCreature is the way in: it drops out while dialogue or a halted scene forbids anything,
 * then goes through contact, sight, waking and flight in that order. Contact leads through
 * MeetMonster to StartBattle, or to a truce where the scene has no place for a battle. The steps
 * share the creature's entityState and two combatSafety timers, the leader's and the creature's
 * own; contact counts only when both are below zero.
 */
#include "exploration/PlayerController.h"
#include "combat/CombatController.h"
#include "combat/FeatController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "magic/SpellDetails.h"
#include "platform/Animator.h"
#include "platform/Log.h"
#include "platform/Time.h"
#include "presentation/DayNightController.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

void PlayerController::CheckCreature(EntityController& creature) {
    const bool isBoss = SceneController::sceneController->cutsceneWithCombat && creature.entityStats && creature.entityStats->isBoss;
    if (IsOn(Shown().dialogueScroll)) return;
    // A boss in a cutscene with combat acts even while time stands still or hands are busy. For
    // the others, firstIntro lifts the bar of busy hands, but not that of halted time.
    if (!isBoss && (Time::scale == 0 || (!Scene().AreHandsFree() && !gameVariables->myVariables->firstIntro))) return;
    creature.skillCheckTimer += Time::frame;
    if (creature.isMonster && !creature.entityState->sleeping && combatSafety < 0 && creature.entityState->combatSafety < 0 && IsTouched(creature.object.Position()))
        MeetMonster(creature, isBoss);
    BeWatched(creature);
    WakeSleeper(creature);
    CheckForFleeing(creature);
}

// ---- Contact

bool PlayerController::IsTouched(Vec2 place) const {
    if (myCollider && myCollider->Bounds().Contains(place)) return true;
    // The leader was tested above by its own collider, so the loop begins at 1. One index must
    // mean the same member in all three lists.
    for (int i = 1; i < partyController->partyMembers.Count(); ++i)
        if (const Handle<BoxCollider> body = partyController->allCharacterControllers[i]->myCollider; body && partyController->allCharacterStats[i]->Stands() && body->Bounds().Contains(place))
            return true;
    return false;
}

static bool IsIncorporeal(const EntityController& monster) {
    const Handle<FeatController> nature = monster.combatController ? monster.combatController->featController : nullptr;
    // A monster without a combat or feat controller counts as having a body.
    return nature && nature->m_BodyType == FeatController::BodyType::Incorporeal;
}

void PlayerController::MeetMonster(EntityController& monster, bool isBoss) {
    if (enteringBattle || gameVariables->allDied || (!Scene().AreHandsFree() && !isBoss)) return;
    // SpotCheck is asked only while the leader is hidden. If it fails, the monster stays off,
    // unless it is a boss or already in pursuit.
    const bool isUnseen = myEntityController->entityState->hidden && !monster.SpotCheck(*myEntityController);
    if (isUnseen && !isBoss && !monster.entityState->pursuing) return;
    // A timer below 1, say 0.5, means that the party etherwalks: only bosses and incorporeal
    // monsters can then meet it. Being petrified holds back even a boss.
    const bool etherwalks = Tracker::ST->spellDetails->etherwalkTimer < 1;
    if (monster.entityState->petrified || (etherwalks && !isBoss && !IsIncorporeal(monster))) return;
    if (CanFightHere()) StartBattle(monster);
    else combatSafety = 5;                          // they leave each other alone for a while
}

void PlayerController::StartBattle(EntityController& monster) {
    monster.entityState->pursuing = false;
    // Creatures up to 4 units away get half a second of peace. BeWatched returns while that lasts,
    // so they start no pursuit meanwhile.
    for (const Handle<EntityController>& other : SceneController::sceneController->nearbyEntityController)
        if (other && Distance(Vec2(other->object.Position()), Vec2(object.Position())) <= 4) other->entityState->combatSafety = 0.5f;
    Log::Warning("Combat triggered by: ", monster.object.name, " | TimeScale: ", Time::scale, " | Menu Open: ", Shown().aMenuIsOpen());
    TriggerCombatFromOtherSource(monster, {});
}

// ---- Eyes on the party

void PlayerController::BeWatched(EntityController& creature) {
    EntityState& state = *creature.entityState;
    if (state.combatSafety > 0) return;                 // it has just fought, and lets them go
    if (creature.spotTimeOutTimer != 0 || state.sleeping || state.petrified || creature.isHero || !(state.watching || creature.isLivestock)) return;
    if (creature.anim->GetBool("Idling") || creature.anim->GetBool("Working")) return;
    state.spottedPlayer = creature.SpotCheck(*myEntityController);
    if (creature.isLivestock) return;
    // Losing and noticing exclude each other, as both hang on the result just stored. Livestock
    // has left by now: it keeps the result but doesn't pursue.
    if (!state.spottedPlayer && state.pursuing) LosePursuer(creature);
    if (state.spottedPlayer && !state.pursuing && !creature.anim->GetBool("GoingToSleep")) creature.Run(creature.InitiatePursuitAttention("Attention2", false));
}

void PlayerController::LosePursuer(EntityController& creature) {
    creature.entityState->pursuing = false;
    creature.animDelay = 0;
    creature.AddInterestMarker("Attention3");
    for (const char* parameter : {"MoveX", "Idling", "Working"}) creature.anim->SetFloat(parameter, 0);
    Sounds().Play(Cues::isLostAgain, 0.3f);
    creature.movementList.Clear();
    creature.walkCounter = -1;
}

// ---- Steps in the dark

// Some sleep so lightly only by day, some only by night.
static bool MayWake(int rule, const std::string& time) { return rule == 0 || (rule < 1 && time == "Day") || ((rule == 2 || rule == 4) && time == "Night"); }

void PlayerController::WakeSleeper(EntityController& sleeper) {
    const EntityState& state = *sleeper.entityState;
    // MayWake lets rule 0 through at any time, a negative rule by "Day", and 2 or 4 by "Night".
    // Other rules, such as 1 or 3, never wake a sleeper here.
    if (!state.sleeping || !state.proximityWake || dontWakeTimer > 0 || !MayWake(state.dayNightSleepWake, dnController->dayNightLog)) return;
    if (Distance(Vec2(object.Position()), Vec2(sleeper.object.Position())) > state.wakeProximity) return;
    sleeper.WakeUp();
    sleeper.Run(sleeper.BecomeNoticedAfterAwake());
}
