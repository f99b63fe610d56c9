/*
 * Decides whether the combatant on turn has to walk before it can act, picks the tile to act from,
 * and deals with walks that cannot be made. PerformAction runs PrepareToMoveToTarget and then
 * MoveToOpenTile once DetermineMoveNeed has set needToMove; they share the target, the chosen tile
 * and the failed targets through CombatCycler. Without steps, tile or path, control goes to
 * another target, to a new attempt, or back to the player where MustHandBack holds. AutoTurnPhase1
 * does not nest here: during a running attempt it only notes that another is wanted.
 */
#include "combat/AutomaticTurns.h"
#include "abilities/CombatAbilities.h"
#include "combat/CombatController.h"
#include "combat/CombatCycler.h"
#include "core/ScreenHelpers.h"
#include "exploration/PartyController.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "rules/EntityStats.h"
#include "world/EntityController.h"

// Relies on isTargetInRange and doIHaveLineOfSight being worked out beforehand, as Act does. It
// overwrites needToMove, whatever the choice of action had put there.
bool AutomaticTurns::DetermineMoveNeed() {
    CombatCycler& battle = Battle();
    Log::Line("*************************Determining Move Need******************************");
    battle.needToMove = false;
    // Sight counts only for actions that need it: a target in range behind a wall is in reach when
    // doINeedLineOfSight is false.
    const bool isInReach = battle.isTargetInRange && (battle.doIHaveLineOfSight || !battle.doINeedLineOfSight);
    if (isInReach || battle.currentTarget == battle.currentEntity) return false;
    Log::Line("Do I need to MOVE?");
    // An enemy without steps answers true, even without a target. It will not walk: MoveToOpenTile
    // checks moveLimit first and turns to StrikeFromHere.
    if (battle.enemiesList.Contains(battle.currentEntity) && battle.currentEntityController->moveLimit < 1) {
        Log::Line("Move Limit is 0");
        return battle.needToMove = battle.failedToCompleteAnAction = true;
    }
    if (battle.currentTarget) {
        Log::Line("Need To Move");
        actionToTake = "Move";
        battle.needToMove = true;
    }
    Log::Line("Need to Move Variable: ", battle.needToMove);
    return battle.needToMove;
}

// ---- On the way

void AutomaticTurns::PrepareToMoveToTarget() {
    CombatCycler& battle = Battle();
    Log::Line("*************************Preparing To Move To Target******************************");
    // MoveToOpenTile does not walk in these two cases either, so the buffers stay untouched.
    // Otherwise they are on while the tile and the path are sought, and go off after GoToLocation.
    if (!battle.needToMove || battle.currentEntityController->moveLimit < 1) return;
    Log::Line("Preparing to Move to Target");
    battle.combatAbilities->EnableEntityBuffers(true, true, false);
}

// Ends in one of three ways: a walk has begun, another target or attempt is tried, or the turn is
// given up or handed back. After a walk, RunActionSetup judges range and sight anew from the new
// place.
void AutomaticTurns::MoveToOpenTile() {
    CombatCycler& battle = Battle();
    Log::Line("*************************Move To Open Tile******************************");
    if (!battle.needToMove) { Log::Line("I do not need to move"); return; }
    CombatController& fighter = *battle.currentEntityController;
    if (fighter.moveLimit < 1) return StrikeFromHere();
    ChooseTile();
    battle.chosenTile.z = -1;
    Log::Line("Moving to Open Tile!");
    if (const Handle<SpriteRenderer> mark = battle.turnCycleHighlighter ? battle.turnCycleHighlighter->Get<SpriteRenderer>() : nullptr) mark->SetEnabled(false);
    fighter.youCanMoveOnMe = true;
    // The tile -100, -100 stands for "no tile". It has to be caught before GoToLocation, which
    // would take it for a destination.
    if (Vec2(battle.chosenTile) == Vec2{-100, -100}) return MarkUnreachable();
    Log::Line("CHOSEN TILE: ", battle.chosenTile);
    // The target is out of reach, yet the best tile is the present one, so walking would change
    // nothing.
    if (battle.chosenTile == battle.currentEntity->Position()) {
        Log::Line("This is the tile I am already on.");
        Log::Line("Setting END CONDITIONS MET to True C");
        return GiveUpTurn();
    }
    fighter.GoToLocation(false, battle.chosenTile.x, battle.chosenTile.y);
    battle.combatAbilities->DisableAllEntityBuffers(false);
    // An empty movementList after GoToLocation means that there is no path to walk, although a
    // tile was found.
    if (fighter.movementList.IsEmpty()) return TryNextTarget();
    battle.foundValidTarget = true;
    battle.needToMove = false;
    // DetermineAction took the action off the list when it drew it. Without this it would be
    // missing from later draws.
    if (!battle.actionList.Contains(battle.currentActionName)) battle.actionList.Add(battle.currentActionName);     // it acts on its arrival
    if (!battle.currentEntityStats->potentialActions || !battle.currentEntityStats->potentialActions.Contains(battle.currentActionName))
        Log::Line("+++++++ This Action Did Not Previously Exist For This Entity +++++++");
    Log::Line("Added ", battle.currentActionName, " back ]]]]]]]]]]]]]]]]]]]]]]]]]] Moving to Open Tile");
}

// Narrows the free tiles around the target step by step, then takes the one from which an attack
// is possible.
Vec3 AutomaticTurns::FindOpenTile(const Handle<Object>& target) const {
    CombatCycler& battle = Battle();
    constexpr int farthest = 20;
    // The search radius is cut to whole tiles and kept between 1 and 20: a maxRange of 1.5 gives
    // 1, 0.5 gives 0 and then 1, and 30 gives 20. The final choice below still gets the full
    // maxRange.
    const int reach = std::min(int(battle.maxRange), farthest);
    const Layers mask = battle.currentEC->attackMask;
    List<Vec3> tiles = battle.combatAbilities->GetFreeTilesInRange(target, battle.currentEntityController, int(battle.minRange), reach < 2 ? 1 : reach, mask);
    tiles = battle.combatAbilities->ReduceOccupiedPositions(tiles);
    // With a single potential target this step is left out and all unoccupied tiles stay in the
    // choice.
    if (battle.potentialTargets.Count() > 1) tiles = battle.combatAbilities->ReduceAvoidAndAdherePositions(battle.currentEntityController, tiles);
    return battle.combatAbilities->GetTileInRangeThatAllowsAttack(tiles, target, battle.currentEntityController, mask, battle.maxRange);
}

void AutomaticTurns::ChooseTile() {
    CombatCycler& battle = Battle();
    // Leaves chosenTile as it was when there is no target or it can be hit from here, so the
    // caller may go on with an earlier tile.
    if (!battle.currentTarget || (battle.isTargetInRange && (battle.doIHaveLineOfSight || !battle.doINeedLineOfSight))) return;
    battle.chosenTile = FindOpenTile(battle.currentTarget);
    Log::Line("Closest tile that allows attack is: ", battle.chosenTile);
    // An x that HalfEven would change is moved up by half a tile, so 3.5 becomes 4. The caller
    // compares with -100 after this, so the mark for "no tile" must come through unshifted.
    if (battle.chosenTile.x != HalfEven(battle.chosenTile.x)) {
        battle.chosenTile.x += 0.5f;
        Log::Line("Had to modify X value of Chosen Tile by +0.5f");
    }
    Log::Line("Re-Chosen Tile: ", battle.chosenTile);
}

// ---- It does not get there

// The player chose this target, and no other will do.
bool AutomaticTurns::MustHandBack() const {
    CombatCycler& battle = Battle();
    const CombatController& fighter = *battle.currentEntityController;
    // Monsters and allies outside the party never match. A hero matches only while neither the
    // auto button nor full auto is on, and HandBack clears the first of these, so ask before
    // calling it.
    return battle.partyController->partyMembers.Contains(battle.currentEntity) && !fighter.usingAutoButton && !fighter.fullAuto;
}

void AutomaticTurns::HandBack() {
    CombatCycler& battle = Battle();
    CombatController& hero = *battle.currentEntityController;
    // Clears both the hero's automatic flags and the battle's notes on the failed action, so that
    // the player's next command does not start with them. fullAuto stays as it is.
    hero.usingAutoButton = hero.onAuto = hero.youCanMoveOnMe = battle.makeAttack = battle.needToMove = battle.failedToCompleteAnAction = battle.cannotReachTarget = false;
    battle.combatAbilities->ResetMods();
    battle.combatAbilities->ResetButton(true);
    battle.PlaceTurnHighlighter(hero);
}

void AutomaticTurns::StrikeFromHere() {
    CombatCycler& battle = Battle();
    CombatController& fighter = *battle.currentEntityController;
    // Retargeting would override the player's choice, so the hero goes back with a reason instead.
    // HandBack leaves currentTarget alone, which is why it can still be used for the message.
    if (MustHandBack()) {
        Log::Line("onAuto: ", fighter.onAuto);
        Log::Line("Will not retarget, since not on Auto and did not press Auto button: 1");
        HandBack();
        if (battle.currentTarget) battle.combatAbilities->SayWhyNot(*battle.currentTarget);         // its steps did not suffice
        return;
    }
    Log::Line("#1 I cannot reach my target and Need To Move == ", battle.needToMove);
    // Has to come before SelectTargetInRange, so that the target just given up is already noted as
    // failed.
    AddFailedTarget(battle.currentTarget);
    Log::Line("Attempting to retarget this to another target");
    battle.currentTarget = SelectTargetInRange();
    battle.tookTurnEndingAction = false;
    // The entity itself as target counts as nobody found.
    if (!battle.currentTarget || battle.currentTarget == battle.currentEntity) return DropAction();
    battle.needToMove = false;                                 // this one is near enough
    // A plain blow is started through the target's controller, as in StrikeTarget. With an
    // ability, PerformAction takes over, and needToMove is false by now so that it does not lead
    // back here.
    if (battle.abilityActionName.empty()) battle.currentTarget->Get<CombatController>()->MakeAnAttack();
    else PerformAction();
}

// Gives up the action, not the turn: it leaves the list and another attempt is asked for.
void AutomaticTurns::DropAction() {
    CombatCycler& battle = Battle();
    Log::Line("No valid entities within range could be found: Move Limit 0");
    // Must precede the clearing of currentActionName below, which would leave nothing to remove.
    battle.actionList.Remove(battle.currentActionName);
    battle.failedToCompleteAnAction = battle.cannotReachTarget = true;
    // After a follow-up ability no action was drawn in this attempt, so the name is kept and no
    // extra try is charged.
    if (battle.skippedAutoPhase1) {
        Log::Line("option 1");
        return AutoTurnPhase1();
    }
    const bool hadAction = !battle.currentActionName.empty();
    Log::Line(hadAction ? "option 3" : "option 2");
    if (hadAction) AddFailedTarget(battle.currentTarget);
    battle.currentActionName.clear();
    // Try counts each new attempt as well, so an action dropped here uses up two of the tries in
    // mostAttempts.
    ++battle.attemptNum;
    AutoTurnPhase1();
}

// Nobody finds a way to the target. Who was sent there by the player waits for another word; all others think again.
void AutomaticTurns::MarkUnreachable() {
    CombatCycler& battle = Battle();
    // Asked once and kept, so that the mark on the map and the outcome below agree.
    const bool isSent = MustHandBack();
    if (isSent && battle.currentTarget) GF::XMarkTarget(battle.currentTarget->Position());
    AddFailedTarget(battle.currentTarget);
    battle.tookTurnEndingAction = false;
    isSent ? HandBack() : AutoTurnPhase1();
}

// Looks for another target for the same action. PerformAction may lead back here through
// MoveToOpenTile, but failedTargets has then grown by one target, and that is what ends the
// recursion.
void AutomaticTurns::TryNextTarget() {
    CombatCycler& battle = Battle();
    CombatController& fighter = *battle.currentEntityController;
    Log::Line("#2 I cannot reach my target and Need To Move == ", battle.needToMove);
    Log::Line("#2 My moveLimit is:", fighter.moveLimit);
    if (battle.currentTarget && !battle.failedTargets.Contains(battle.currentTarget)) {
        Log::Line("Removing failed target");
        battle.failedTargets.Add(battle.currentTarget);
    }
    Log::Line("Attempt #: ", battle.attemptNum);
    SelectTarget();
    // Most rules of SelectTarget leave the old target in place when nobody will do, so a target
    // alone proves nothing: it must not be among the failed ones.
    if (battle.currentTarget && battle.currentTarget != battle.currentEntity && !battle.failedTargets.Contains(battle.currentTarget)) {
        Log::Line("I have a target");
        battle.IsMyTargetInRange(battle.currentEntity->Position(), battle.currentTarget);
        DetermineMoveNeed();
        return PerformAction();
    }
    Log::Line("No valid entities within range could be found: Could Not Move");
    battle.actionList.Remove(battle.currentActionName);
    battle.failedToCompleteAnAction = battle.cannotReachTarget = true;
    if (battle.skippedAutoPhase1) return AutoTurnPhase1();
    Log::Line("Could not attack, and also did not do AutoTurnPhase 1");
    // Those outside the party just return. Try finds nothing under way and makes another attempt.
    if (!battle.partyController->partyMembers.Contains(battle.currentEntity)) return;
    Log::Line("Turning off Auto for hero");
    // Reached by any party member, also one that MustHandBack would have left on automatic.
    HandBack();
}

void AutomaticTurns::GiveUpTurn() {
    CombatCycler& battle = Battle();
    // A hero under the player's orders never loses the turn this way; it only gets its controls
    // back.
    if (MustHandBack()) return HandBack();
    battle.combatAbilities->ResetButton(false);
    // The old watch is stopped before its handle is replaced; otherwise two of them could run side
    // by side.
    battle.turnEndAssesser.Stop();
    battle.assessingTurnEnd = false;
    battle.turnEndAssesser = battle.TurnEndAssesser();
    // Set before Run, so that the new watch finds the turn over from its start. IsUnderWay reads
    // both flags too, which keeps Try from asking for another attempt.
    battle.endConditionsMet = battle.forceEnd = true;
    battle.combatAbilities->executingAbilityOrSpell = false;
    Run(battle.turnEndAssesser);
}
