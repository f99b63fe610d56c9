/*
 * Makes the combatant at entityCycleNum the current one and starts its turn.
 * SetUpScriptConnections fills the current handles that the other methods read, so it must run
 * again whenever the index changes. HookScripts then passes over those who cannot act, runs the
 * turn's first traits and counts down spells and effects, but stops early once no enemies are
 * left.
 */
#include "combat/CombatCycler.h"
#include "combat/CombatController.h"
#include "combat/FeatController.h"
#include "combat/FollowerController.h"
#include "combat/ObjectTimer.h"
#include "core/FindPathing.h"
#include "core/GameVariables.h"
#include "core/Tracker.h"
#include "exploration/PartyController.h"
#include "platform/Animator.h"
#include "platform/Log.h"
#include "rules/EntityStats.h"
#include "rules/ItemHolder.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "world/EntityController.h"
#include "world/SceneController.h"

// From the last to the first, as effects end on the way.
template <class T, class Visit> static void EachBackwards(const List<Handle<T>>& all, Visit&& visit) {
    // Visits a copy, so that an effect may leave the real list meanwhile. Empty handles are
    // skipped.
    const List<Handle<T>> now = all.Copy();
    for (int i = now.Count() - 1; i >= 0; --i) if (now[i]) visit(*now[i]);
}

void CombatCycler::SetUpScriptConnections() {
    currentEntity = allEntitiesList[entityCycleNum];
    currentEntityController = allCombatController[entityCycleNum];
    currentEC = currentEntityController->entityController;
    currentEntityStats = currentEntityController->entityStats;
    for (const char* part : {"Entity", "CombatController", "EntityController", "EntityStats"}) Log::Line("Hooking ", part, ": ", currentEntity->name);
    currentEntityController->pos = {HalfEven(Vec2(currentEntity->Position())), -1};
    // This also runs for those passed over, so effects on their weapons go on counting.
    if (const Handle<ItemHolder> weapon = currentEntityController->weaponHolder)
        EachBackwards(weapon->statChange, [](StatChange& effect) { if (!effect.cycleOnCaster) effect.CycleDown(); });
}

void CombatCycler::HookScripts() {
    SetUpScriptConnections();
    if (enemiesList.IsEmpty()) return;
    // With an unchanged index the actions left are kept and not filled up again.
    if (previousCycleNum != entityCycleNum) currentEntityController->numberOfActionsLeft = currentEntityStats->numberOfActions;
    // One round at most: if all of four combatants must be passed over, it ends after four steps.
    for (int passed = 0; passed < allEntitiesList.Count() && MustPassOver(); ++passed) PassOver();
    currentEntityController->featController->RunTraits("turnStart");       // not those of the dead
    if (enemiesList.IsEmpty()) return;                                      // the last of them died of its own nature
    if (currentEntityController->findPaths) currentEntityController->findPaths->closedList.Clear();

    currentEntityController->hasMoved = false;
    currentEntityController->SetEnabled(true);
    currentEntityController->lastMoved = 0;
    CountDownItsSpells();
    CountDownItsEffects();
}

// In a tutorial nobody but the party moves.
bool CombatCycler::MustPassOver() const {
    const bool isOut = currentEntityController->isDead || currentEntityController->anim->GetBool(ParameterIds::petrified);
    return (isOut && allEntitiesList.Count() > 1) || (SceneController::sceneController->inTutorial && !partyController->partyMembers.Contains(currentEntity));
}

void CombatCycler::PassOver() {
    Log::Line(currentEntity->name, " is Dead: ", currentEntityController->isDead);
    Log::Line(currentEntity->name, " is Petrified: ", currentEntityController->anim->GetBool(ParameterIds::petrified));
    Log::Line("Entities Left: ", allEntitiesList.Count());
    previousCycleNum = entityCycleNum;
    entityCycleNum = (entityCycleNum + 1) % allEntitiesList.Count();
    SetUpScriptConnections();
    // HookScripts fills up the actions before its loop, so whoever is reached by passing over gets
    // them here.
    currentEntityController->numberOfActionsLeft = currentEntityStats->numberOfActions;
}

// What it has cast on others, and on their things.
void CombatCycler::CountDownItsSpells() const {
    // Effects with cycleOnCaster last for turns of the caster, not of the bearer, so they are
    // looked for on everybody when the caster's turn comes.
    const auto isMine = [&](const StatChange& effect) { return effect.cycleOnCaster && effect.caster == currentEntity; };
    for (const Handle<EntityStats>& stats : allEntityStats.Copy())
        if (stats) EachBackwards(stats->statChange, [&](StatChange& effect) { if (isMine(effect) && !effect.cycleOnMoveEnd) effect.CycleDown(); });
    EachBackwards(Tracker::ST->gameVariables->globalStatChangesList, [&](StatChange& effect) { if (isMine(effect) && effect.itemHolderStats) effect.CycleDown(); });
}

void CombatCycler::CountDownItsEffects() {
    Handle<Object> feared;
    EachBackwards(currentEntityStats->statChange, [&](StatChange& effect) {
        if (effect.cycleOnNewTurn) {
            // A statTimer of 2 drops to 1 now and to 0 on the next turn, when the effect is
            // undone. While teleporting is above 0 the timer is not lowered at all, as the first
            // test already fails.
            if (effect.SB->teleporting <= 0 && --effect.SB->statTimer <= 0) effect.ReturnStatsToNormal();       // it is carried off when the turn ends
        } else if (!effect.cycleOnCaster) {
            // Noted before CycleDown, so that fear still works on the turn in which it runs out.
            // With several, the one nearest the start of the list wins, as it is visited last.
            if (effect.SB->afraid > 0) feared = effect.caster;
            if (!effect.cycleOnMoveEnd) effect.CycleDown();
        }
    });
    EachBackwards(objectTimers, [](ObjectTimer& timer) { timer.CycleDown(); });
    EachBackwards(currentEntityController->followers, [](FollowerController& follower) { follower.CycleDown(); });
    if (feared) currentEntityController->Afraid(feared);
}
