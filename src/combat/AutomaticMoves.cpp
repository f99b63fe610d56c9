#include "combat/CombatCycler.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "core/ScreenHelpers.h"
#include "exploration/PartyController.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "rules/EntityStats.h"
#include "world/EntityController.h"

bool CombatCycler::DetermineMoveNeed() {
    Log::Line("*************************Determining Move Need******************************");
    needToMove = false;
    const bool isInReach = isTargetInRange && (doIHaveLineOfSight || !doINeedLineOfSight);
    if (isInReach || currentTarget == currentEntity) return false;
    Log::Line("Do I need to MOVE?");
    if (enemiesList.Contains(currentEntity) && currentEntityController->moveLimit < 1) {
        Log::Line("Move Limit is 0");
        return needToMove = failedToCompleteAnAction = true;
    }
    if (currentTarget) {
        Log::Line("Need To Move");
        actionToTake = "Move";
        needToMove = true;
    }
    Log::Line("Need to Move Variable: ", needToMove);
    return needToMove;
}

// ---- On the way

void CombatCycler::PrepareToMoveToTarget() {
    Log::Line("*************************Preparing To Move To Target******************************");
    if (!needToMove || currentEntityController->moveLimit < 1) return;
    Log::Line("Preparing to Move to Target");
    combatAbilities->EnableEntityBuffers(true, true, false);
}

void CombatCycler::MoveToOpenTile() {
    Log::Line("*************************Move To Open Tile******************************");
    if (!needToMove) { Log::Line("I do not need to move"); return; }
    CombatController& fighter = *currentEntityController;
    if (fighter.moveLimit < 1) return StrikeFromHere();
    ChooseTile();
    chosenTile.z = -1;
    Log::Line("Moving to Open Tile!");
    if (const Handle<SpriteRenderer> mark = turnCycleHighlighter ? turnCycleHighlighter->Get<SpriteRenderer>() : nullptr) mark->SetEnabled(false);
    fighter.youCanMoveOnMe = true;
    if (Vec2(chosenTile) == Vec2{-100, -100}) return MarkUnreachable();
    Log::Line("CHOSEN TILE: ", chosenTile);
    if (chosenTile == currentEntity->Position()) {
        Log::Line("This is the tile I am already on.");
        Log::Line("Setting END CONDITIONS MET to True C");
        return GiveUpTurn();
    }
    fighter.GoToLocation(false, chosenTile.x, chosenTile.y);
    combatAbilities->DisableAllEntityBuffers(false);
    if (fighter.movementList.IsEmpty()) return TryNextTarget();
    foundValidTarget = true;
    needToMove = false;
    if (!actionList.Contains(currentActionName)) actionList.Add(currentActionName);     // it acts on its arrival
    if (!currentEntityStats->potentialActions || !currentEntityStats->potentialActions.Contains(currentActionName))
        Log::Line("+++++++ This Action Did Not Previously Exist For This Entity +++++++");
    Log::Line("Added ", currentActionName, " back ]]]]]]]]]]]]]]]]]]]]]]]]]] Moving to Open Tile");
}

void CombatCycler::ChooseTile() {
    if (!currentTarget || (isTargetInRange && (doIHaveLineOfSight || !doINeedLineOfSight))) return;
    constexpr int farthest = 20;
    const int reach = std::min(int(maxRange), farthest);
    const Layers mask = currentEC->attackMask;
    List<Vec3> tiles = combatAbilities->GetFreeTilesInRange(currentTarget, currentEntityController, int(minRange), reach < 2 ? 1 : reach, mask);
    tiles = combatAbilities->ReduceOccupiedPositions(tiles);
    if (potentialTargets.Count() > 1) tiles = combatAbilities->ReduceAvoidAndAdherePositions(currentEntityController, tiles);
    chosenTile = combatAbilities->GetTileInRangeThatAllowsAttack(tiles, currentTarget, currentEntityController, mask, maxRange);
    Log::Line("Closest tile that allows attack is: ", chosenTile);
    if (chosenTile.x != HalfEven(chosenTile.x)) {
        chosenTile.x += 0.5f;
        Log::Line("Had to modify X value of Chosen Tile by +0.5f");
    }
    Log::Line("Re-Chosen Tile: ", chosenTile);
}

// ---- It does not get there

// The player chose this target, and no other will do.
bool CombatCycler::MustHandBack() const {
    const CombatController& fighter = *currentEntityController;
    return partyController->partyMembers.Contains(currentEntity) && !fighter.usingAutoButton && !fighter.fullAuto;
}

void CombatCycler::HandBack() {
    CombatController& hero = *currentEntityController;
    hero.usingAutoButton = hero.onAuto = hero.youCanMoveOnMe = makeAttack = needToMove = failedToCompleteAnAction = cannotReachTarget = false;
    combatAbilities->ResetMods();
    combatAbilities->ResetButton(true);
    PlaceTurnHighlighter(hero);
    ToggleButtons(true);
}

void CombatCycler::StrikeFromHere() {
    CombatController& fighter = *currentEntityController;
    if (MustHandBack()) {
        Log::Line("onAuto: ", fighter.onAuto);
        Log::Line("Will not retarget, since not on Auto and did not press Auto button: 1");
        HandBack();
        if (currentTarget) combatAbilities->SayWhyNot(*currentTarget);         // its steps did not suffice
        return;
    }
    Log::Line("#1 I cannot reach my target and Need To Move == ", needToMove);
    AddFailedTarget(currentTarget);
    Log::Line("Attempting to retarget this to another target");
    currentTarget = SelectTargetInRange();
    tookTurnEndingAction = false;
    if (!currentTarget || currentTarget == currentEntity) return DropAction();
    needToMove = false;                                 // this one is near enough
    if (abilityActionName.empty()) currentTarget->Get<CombatController>()->MakeAnAttack();
    else PerformAction();
}

void CombatCycler::DropAction() {
    Log::Line("No valid entities within range could be found: Move Limit 0");
    actionList.Remove(currentActionName);
    failedToCompleteAnAction = cannotReachTarget = true;
    if (skippedAutoPhase1) {
        Log::Line("option 1");
        return AutoTurnPhase1();
    }
    const bool hadAction = !currentActionName.empty();
    Log::Line(hadAction ? "option 3" : "option 2");
    if (hadAction) AddFailedTarget(currentTarget);
    currentActionName.clear();
    ++attemptNum;
    AutoTurnPhase1();
}

// Nobody finds a way to the target. Who was sent there by the player waits for another word; all others think again.
void CombatCycler::MarkUnreachable() {
    const bool isSent = MustHandBack();
    if (isSent && currentTarget) GF::XMarkTarget(currentTarget->Position());
    AddFailedTarget(currentTarget);
    tookTurnEndingAction = false;
    isSent ? HandBack() : AutoTurnPhase1();
}

void CombatCycler::TryNextTarget() {
    CombatController& fighter = *currentEntityController;
    Log::Line("#2 I cannot reach my target and Need To Move == ", needToMove);
    Log::Line("#2 My moveLimit is:", fighter.moveLimit);
    if (currentTarget && !failedTargets.Contains(currentTarget)) {
        Log::Line("Removing failed target");
        failedTargets.Add(currentTarget);
    }
    Log::Line("Attempt #: ", attemptNum);
    SelectTarget();
    if (currentTarget && currentTarget != currentEntity && !failedTargets.Contains(currentTarget)) {
        Log::Line("I have a target");
        IsMyTargetInRange(currentEntity->Position(), currentTarget);
        DetermineMoveNeed();
        return PerformAction();
    }
    Log::Line("No valid entities within range could be found: Could Not Move");
    actionList.Remove(currentActionName);
    failedToCompleteAnAction = cannotReachTarget = true;
    if (skippedAutoPhase1) return AutoTurnPhase1();
    Log::Line("Could not attack, and also did not do AutoTurnPhase 1");
    if (!partyController->partyMembers.Contains(currentEntity)) return;
    Log::Line("Turning off Auto for hero");
    HandBack();
}

void CombatCycler::GiveUpTurn() {
    if (MustHandBack()) return HandBack();
    combatAbilities->ResetButton(false);
    turnEndAssesser.Stop();
    assessingTurnEnd = false;
    turnEndAssesser = TurnEndAssesser();
    endConditionsMet = forceEnd = true;
    combatAbilities->executingAbilityOrSpell = false;
    Run(turnEndAssesser);
}
