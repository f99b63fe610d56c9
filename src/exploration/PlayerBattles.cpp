/*
 * Checks the places the leader steps on and carries the party over into a battle. For a scripted
 * battle, TriggerCombatFromOtherSource starts the loading with PrepareBattlefield and then runs
 * LoadBattle, which clears the field, writes down who fights and waits for the loaded scene before
 * letting it take over. The two sides meet in loadNewArea: async shows that loading has begun, and
 * loadingAsync that it still goes on. PrepareBattlefield therefore has to come before LoadBattle
 * reaches its waits.
 */
#include "exploration/PlayerController.h"
#include "combat/CombatController.h"
#include "combat/GenerateMonsterRoster.h"
#include "core/GameVariables.h"
#include "core/ParserRecords.h"
#include "core/Parts.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/LoadNewArea.h"
#include "exploration/PartyController.h"
#include "input/DismissController.h"
#include "lifecycle/Database.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "presentation/FakeRimLighting.h"
#include "presentation/SoundController.h"
#include "presentation/TimeController.h"
#include "presentation/ToggleLight.h"
#include "story/TriggerController.h"
#include "tutorial/TutorialManager.h"
#include "ui/Bag.h"
#include "ui/FreshScreen.h"
#include "ui/UIState.h"
#include "world/ArcaneBase.h"
#include "world/ArcaneController.h"
#include "world/DisarmController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

// ---- Places

// What only some would say here waits until one of them comes along.
static bool LacksSpeakers(const TriggerController& trigger) {
    // An empty list restricts nobody. With "Veriviv" alone on the list, the trigger waits until
    // she is in the party.
    if (trigger.invokeFunction != "ChooseChatter") return false;
    for (const std::string& hero : trigger.listOfStrings) if (Parser::GetHeroIndex(hero) >= 0) return false;
    return !trigger.listOfStrings.IsEmpty();
}

// onThisTrigger carries the state from one check to the next: it keeps TriggerInitiate from
// running again while the leader stays inside, and lets the leaving steps run once, as it is
// cleared at the end.
bool PlayerController::CheckTrigger(TriggerController& trigger, Vec2 place) {
    if (!trigger.colliderBounds) return false;
    if (trigger.colliderBounds->Bounds().Contains(place)) {
        if (trigger.triggerByUse || LacksSpeakers(trigger)) return false;
        if (!trigger.onThisTrigger) trigger.TriggerInitiate();
        trigger.DisableTrigger();
        return true;
    }
    if (trigger.onThisTrigger) {
        trigger.LeftTrigger();
        trigger.SendAMessage(trigger.invokeFunctionOnLeave);
        // Asked again, because LeftTrigger or the message may have changed the flag in the
        // meantime.
        if (trigger.onThisTrigger && trigger.disableOnLeave) trigger.object.SetActive(false);
    }
    return trigger.onThisTrigger = false;
}

// A mark that is hidden or has already been triggered does nothing, even with the leader standing
// on it.
void PlayerController::CheckArcaneTrigger(ArcaneController& mark, Vec2 place) {
    const ArcaneBase& record = *mark.arcaneBase;
    if (mark.hasTrigger && !record.hidden && !record.triggered && mark.thisCollider && mark.thisCollider->Bounds().Contains(place)) mark.TriggerThis(true);
}

// ---- The beginning of a battle

bool PlayerController::CanFightHere() const { return LoadNewArea::CanLoad(SceneController::sceneController->combatName); }

// Both values are reset before loading starts. An async left from an earlier battle would end
// LoadBattle's first wait at once, and the old scene would be taken for the new one.
void PlayerController::PrepareBattlefield() {
    loadNewArea->async = nullptr;
    loadNewArea->loadingAsync = true;
    loadNewArea->PreLoadCombat();
}

void PlayerController::TriggerCombatFromOtherSource(EntityController& monster, const List<Handle<EntityController>>& allies) {
    if (!CanFightHere()) return;
    SceneController::sceneController->disableAllClicking = true;
    gameVariables->StopChatter();
    PrepareBattlefield();
    Run(LoadBattle(monster, allies));
    enteringBattle = true;
}

// The allies come by value, since the routine outlives the caller's list. The monster is a
// reference and is used only up to the first wait; after that the handle met is tested, as the
// creature may be gone by then.
Routine PlayerController::LoadBattle(EntityController& monster, List<Handle<EntityController>> allies) {
    const Handle<EntityController> met = monster;
    // Remembered first, because StealthBypass ends the hiding.
    hiddenBeforeCombat = myEntityController->entityState->hidden;
    if (hiddenBeforeCombat) StealthBypass(false);
    PutEverythingAside();
    Enlist(monster, allies);
    WakeParty();
    SceneController& scene = **SceneController::sceneController;
    scene.disableAllClicking = false;               // or the stick would stay
    Shown().ToggleJoystick(false);
    scene.disableAllClicking = true;
    if (Shown().loadingScreenSplit) Shown().loadingScreenSplit->SetActive(true);
    database->ResetHighlightButtons();
    // The first pause. Everything above has run within the caller's call, so the roster is
    // complete before anything else gets a turn.
    co_await Seconds(0.01f);

    if (met && met->inWater) myEntityController->inWater = true;
    loadNewArea = SceneController::sceneController->loadNewArea;
    if (met) ChooseMusic(*met);
    if (myRimLighting) myRimLighting->object.SetActive(true);
    gameVariables->passThroughScene = false;
    // Waits in two stages: here until loading has begun and async exists, further down until it
    // has finished. Only then may the scene activate.
    while (!loadNewArea->async) {
        Log::Line("Loading Combat!");
        co_await EndOfFrame;
    }
    gameVariables->RemoveDraggedObjects();
    Shown().ClearPlayerButtons();
    Shown().isDragging = false;
    while (loadNewArea->loadingAsync) {
        Log::Line("Waiting...");
        co_await NextFrame;
    }
    loadNewArea->async->mayActivate = true;
    // While camping, the value from before the camp is kept; the present torch would overwrite it.
    if (!Camps()) toggleLight->lightStatusBeforeCamp = toggleLight->torchStatus;
    mySpriteRenderer->OwnMaterial().SetFloat("_ShaderAlpha", 1);
    loadNewArea->LoadCombat();
    for (const int button : {FieldRow::Map, FieldRow::Action}) if (button < Shown().buttonLineUp.Count() && Shown().buttonLineUp[button]) Shown().buttonLineUp[button]->SetActive(false);
}

void PlayerController::PutEverythingAside() {
    UIState& shown = Shown();
    ForgetActions();
    toggleLight->settling.Stop();
    if (shown.dismissController) shown.dismissController->object.SetActive(false);       // whoever is here fights
    if (IsOn(shown.disarmController)) shown.disarmController->Get<DisarmController>()->CloseDisarmController();
    gameVariables->SetDropDownsInteractable(false);
    shown.SetButtonLineup(false);
    HideNews();
    if (const Handle<TutorialManager> tutorials = Tracker::ST->tutorialManager) tutorials->object.SetActive(false);
    shown.SetTutorialState(false);
    if (shown.stashIsOpen) shown.Bags().CloseStash();
    Tracker::ST->timeController->StopAdvance();
}

// Fills the roster for the coming battle. The list of allies is made anew, so none stay from an
// earlier fight, and empty handles are passed over. An ally named "Wolf/2" is entered as "Wolf",
// while the enemy to remove keeps its full object name.
void PlayerController::Enlist(EntityController& monster, const List<Handle<EntityController>>& allies) {
    GenerateMonsterRoster& fighters = *generateMonsterRoster;
    const EntityState& state = *monster.entityState;
    fighters.allyRoster = newList;
    if (allies) for (const Handle<EntityController>& ally : allies) if (ally) fighters.allyRoster.Add(std::string(Parts(ally->object.name)[0]));
    fighters.cannotFlee = state.cannotFleeFrom;
    fighters.overrideLevel = state.overrideLevel;
    fighters.GenerateMonsterList(monster);
    gameVariables->ambushed = state.unnoticed;
    database->_enemyToRemove = monster.object.name;
}

// Nobody goes into battle still tending, watching, sleeping or playing music.
void PlayerController::WakeParty() {
    for (const Handle<EntityController>& member : partyController->allCharacterControllers) {
        EntityState& state = *member->entityState;
        state.tending = state.watching = state.sleeping = state.playingMusic = false;
    }
}

// A monster without a combat controller gets piece 0. An index outside the list leaves the earlier
// choice alone. With five pieces and two times, index 3 selects the fourth piece and starts it at
// 0.
void PlayerController::ChooseMusic(const EntityController& monster) {
    SoundController& sounds = Sounds();
    const int piece = monster.combatController ? monster.combatController->musicIndex : 0;
    if (piece < 0 || piece >= sounds.combatMusic.Count()) return;
    sounds.selectedCombatMusic = sounds.combatMusic[piece];
    sounds.selectedCombatTime = piece < sounds.combatMusicTime.Count() ? sounds.combatMusicTime[piece] : 0;
}
