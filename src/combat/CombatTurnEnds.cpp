/*
 * Watches the current turn and passes it on once its fighter is finished, has run out of attempts
 * or has no enemies left. The watch loops until one of these holds, then EndTurn clears the flags
 * and starts the next turn, at once or after a taunt. Flags shared with the rest of the cycler
 * steer this, above all forceEnd, which ends a turn at once, and assessingTurnEnd, which keeps a
 * second watch from starting.
 */
#include "combat/CombatCycler.h"
#include "abilities/CombatAbilities.h"
#include "combat/AutomaticTurns.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatController.h"
#include "core/ParameterIds.h"
#include "core/Services.h"
#include "exploration/PartyController.h"
#include "platform/Animator.h"
#include "platform/Log.h"
#include "ui/BattleControls.h"
#include "ui/UIState.h"
#include "world/SceneController.h"

Routine CombatCycler::TurnEndAssesser() {
    Log::Line("************Assessing Turn End*******************");
    // Tested before the guard below, so a forced end gets through even while an older watch is
    // running.
    if (forceEnd) { EndTurn(); co_return; }
    if (assessingTurnEnd) { Log::Line("Assess TURN END is already running, closing"); co_return; }
    assessingTurnEnd = true;
    endConditionsMet = false;
    for (;;) {
        const bool hasTriedAll = attemptNum > AutomaticTurns::mostAttempts && currentEntityController->PlaysItself();
        const bool isDone = endConditionsMet || hasTriedAll || IsNobodyLeftToFight();
        // Leaves without touching the flags: the newer watch ends the turn, and EndTurn resets
        // them.
        if (forceEnd) co_return;                        // a newer watch takes over
        if (isDone) {
            if (!combatAbilities->executingAbilityOrSpell) EndTurn();       // or that ends the turn when it is done
            co_return;
        }
        // Lets the ability get on with its frame before failures are judged.
        if (combatAbilities->executingAbilityOrSpell) co_await EndOfFrame;
        if (AssessFailure() == Failure::TurnEnds) co_return;
        co_await Seconds(0.01f);
    }
}

// The last enemy may fall by something after which its caster goes on.
bool CombatCycler::IsNobodyLeftToFight() const {
    // Those still waiting to die count as unfinished business, so an empty enemy list alone does
    // not end the turn.
    if (!enemiesList.IsEmpty() || !IsTurnOpen() || !isHandedOver || turnAffectingActionInProgress || !combatCalculator->entitiesToDie.IsEmpty()) return false;
    return !IsStriking() && !combatAbilities->IsAtWork() && !CheckMovements();
}

// Either sign is enough, as the parameter and the animation state need not change in the same
// frame.
bool CombatCycler::IsStriking() const {
    const Animator& anim = *currentEntityController->anim;
    return anim.GetBool(ParameterIds::attacking) || anim.StateTag() == "Attacking";
}

void CombatCycler::EndTurn() {
    forceEnd = false;
    Log::Line("Cycling the turn because there are no more actions to take");
    combatAbilities->EmptyHighlightHolder();
    combatAbilities->EmptySecondaryHighlightHolder();
    turnInProgress = assessingTurnEnd = false;
    Log::Line("Were end conditions met? ", endConditionsMet);
    Log::Line("Cycling after Attempt Number: ", attemptNum);
    Log::Line("Testing whether this got here wrongly by checking for active attack");
    // The flags are cleared by now, but the turn is not passed on, because the running attack does
    // that itself. Going on would move the cycle twice.
    if (IsStriking() || (castingSpell && combatAbilities->IsAtWork())) {
        Log::Line("Active Attack. Turn will end on it's own");
        return;
    }
    IncreaseCycleNum();
    Log::Line("No active attack");
    // With less than one step left there is nothing to wait for. A fighter with a moveLimit of 3
    // taunts for 1.25 seconds first.
    if (currentEntityController->moveLimit < 1) {
        Log::Line("No wait to end turn for ", currentEntity->name);
        Log::Line("cyclTurn at 10");
        StartTurnCycle();
    } else {
        Log::Line("Waiting before ending turn for ", currentEntity->name);
        InitiateTaunt();
        Run(WaitBeforeCycle(1.25f, currentEntityController));
    }
}

// Nobody can be reached: another action is tried, or the player goes on.
CombatCycler::Failure CombatCycler::AssessFailure() {
    // Counts as failure only when the targets are used up: 2 failed out of 3 is not enough, 3 out
    // of 3 is. With no potential targets the count never holds it back.
    if (!failedToCompleteAnAction || !cannotReachTarget || failedTargets.Count() < potentialTargets.Count()) return Failure::None;
    CombatController& fighter = *currentEntityController;
    if (!fighter.onAuto && !fighter.fullAuto) Log::Line("This was a regular attempt");
    Log::Line("IM DONE!!!!!!!!!!!!!!!!!!");
    if (actionList.IsEmpty()) {
        endConditionsMet = true;
        Log::Line("Chosen Tile: ", chosenTile, " Force End: ", forceEnd, " Setting END CONDITIONS MET to True B");
        ForceEndTurn();
        return Failure::TurnEnds;
    }
    // Cleared so that the next look does not take the same failure for a new one.
    failedToCompleteAnAction = cannotReachTarget = false;
    if (fighter.usingAutoButton || !partyController->partyMembers.Contains(currentEntity)) {
        Log::Line("SELECT A NEW ACTION");
        failedTargets.Clear();
        Get<AutomaticTurns>()->SetUpFillingTargets();
        // Brings the watch closer to its limit, so a fighter who plays itself cannot try for ever.
        ++attemptNum;
        Log::Line("Attempt Number: ", attemptNum);
        Log::Line("using using auto-button, or a monster or summon. Autoturnpahse1");
        Get<AutomaticTurns>()->AutoTurnPhase1();
    } else {
        Log::Line("Not using auto-button. Reverting to normal turn");
        fighter.onAuto = endConditionsMet = false;
        attemptNum = 0;
    }
    return Failure::GoesOn;
}

Routine CombatCycler::WaitBeforeCycle(float timeToWait, Handle<CombatController> thisCC) {
    BattleControls& controls = Shown().InBattle();
    if (turnInProcessOfEnding) co_return;
    turnInProcessOfEnding = SceneController::sceneController->disableAllClicking = true;            // nobody begins anything now
    // Remembered because the turn may be passed on elsewhere during the wait. If the number has
    // changed, or the round is over, starting the cycle here would skip somebody's turn.
    const int turn = turnNumber;
    for (const Handle<Object>& button : {controls.skipTurnButton, controls.fleeButton, controls.autoTurnButton, controls.movementDisplay}) Show(button, false);
    if (!thisCC->isDead) co_await Seconds(timeToWait);
    if (turn != turnNumber || roundOverPreEmpt) co_return;
    currentEntityController->anim->SetBool(ParameterIds::taunt, false);
    Log::Line("Made it past wait time");
    // Asked again after the wait, since the fighter may have died meanwhile.
    if (!currentEntityController->isDead) currentEntityController->ToggleStanceOn();
    // Must come before StartTurnCycle, while currentEntityController still means the fighter whose
    // turn is ending.
    currentEntityController->SetEnabled(false);
    Log::Line("cyclTurn at 9");
    StartTurnCycle();
}
