/*
 * Takes a fighter tile by tile from a chosen goal to its arrival. `GoToLocation` rounds the goal
 * and has `FindWay` search; `SetOut` then cuts the way to the steps that are left, or `StayHere`
 * deals with having none. After that `Walk` works frame by frame: it moves the object towards
 * `pos`, and once there `StandOnTile` settles the landing, takes the next step or leads on to
 * `Arrive`. Between frames the walk lives in `pos`, `movementList`, `walkCounter` and
 * `hitMovementStep`, which have to change together.
 */
#include "combat/CombatController.h"
#include "abilities/CombatAbilities.h"
#include "combat/AutomaticTurns.h"
#include "combat/CombatCalculator.h"
#include "combat/CombatCycler.h"
#include "combat/FeatController.h"
#include "combat/WardMasterController.h"
#include "core/FindPathing.h"
#include "core/GameVariables.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/Tracker.h"
#include "input/ButtonHighlighter.h"
#include "input/KeyMapperController.h"
#include "platform/Animator.h"
#include "platform/Collider.h"
#include "platform/Input.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "platform/Widgets.h"
#include "presentation/CircleProjector.h"
#include "presentation/SoundController.h"
#include "presentation/SoundNames.h"
#include "rules/EntityStats.h"
#include "rules/StatChange.h"
#include "rules/StatChangeBase.h"
#include "ui/BattleControls.h"
#include "ui/UIState.h"
#include "world/EntityController.h"

static constexpr float depth = -1;

// A brute drawn off its tile is put back before rounding: with `brute` 3 the offset is 1, with 2
// it is 0.5.
Vec2 CombatController::Tile() const { return HalfEven(Vec2(object.Position()) - Vec2{0, wasOffsetThisFrame ? (brute - 1) * 0.5f : 0}); }
bool CombatController::IsItsTurn() const { return combatCycler->currentEntity == Handle<Object>(object); }

void CombatController::DisarmSkip() {
    const UIState& shown = Shown();
    BattleControls& controls = shown.InBattle();
    combatCycler->preparingToSkip = false;
    if (controls.skipTurnImage) controls.skipTurnImage->sprite = controls.skipTurnNormal;
}

void CombatController::ResetColliders() {
    for (const Handle<Object>& blocker : combatCycler->entityColliders) Show(blocker, false);
    DisarmSkip();
}

// ---- Setting out

void CombatController::TakePressedPoint() {
    // With `overrideMouse` the point stays as it was set beforehand.
    if (overrideMouse) return;
    const KeyMapperController& keys = Keys();
    // Return counts on the frame of its release too, so a press that is acted on only then still
    // reads the frame and not the pointer.
    const bool usesFrame = keys.gpadSouth[1] || keys.gpadSouth[2] || Input::IsHeld(KeyCode::Return) || Input::WasReleased(KeyCode::Return);
    clickPointFloat = GF::GetTrueScreenPos(usesFrame ? Tracker::ST->buttonHighlighter->object.Position() : Vec3(Input::Pointer()));
}

void CombatController::GoToLocation(bool testRun, float pointX, float pointY) {
    CombatController& acting = *combatCycler->currentEntityController;
    // The steps left and `youCanMoveOnMe` are asked of whoever has the turn, though the one who
    // walks is this object.
    if (acting.moveLimit < 1 || combatCycler->testing) return;
    if (const Handle<Object> marks = combatCycler->secondaryHighlighterHolder)
        for (const Handle<Object>& mark : marks->Children()) if (mark->name.starts_with("_")) mark->Destroy();
    // Run before the search, so that what these traits change already counts when the way is found
    // and cut.
    featController->RunTraits("preMove");
    const Handle<Object> wayOut = Shown().InBattle().fleeButton;
    // Remembered before the button is hidden, because the last line has to know whether to bring
    // it back.
    const bool canFlee = IsOn(wayOut);
    Show(wayOut, false);
    ShowWalkingPose();

    Vec2 goal{pointX, pointY};
    // Only `pointX` is compared; with `pressedTile` there, `pointY` has no meaning.
    if (pointX == pressedTile) {
        TakePressedPoint();
        goal = clickPointFloat;
    }
    clickPointX = int(HalfAway(goal.x));
    clickPointY = int(HalfAway(goal.y));
    clickPointInt = {clickPointX, clickPointY};
    const Vec2 tile{float(clickPointX), float(clickPointY)};
    Log::Line("Moving to ", tile);

    // A blocked goal is not even searched for. `youCanMoveOnMe` lifts that for one attempt and is
    // lowered again below.
    if (acting.youCanMoveOnMe || !Physics::At(tile, blockMask)) {
        if (FindWay(testRun)) SetOut();
        else StayHere();
        if (!isAttacking) TurnTo(pos.x);
        acting.youCanMoveOnMe = false;
    }
    if (IsOwnTile(tile) && runningAfraid) EndAfraid();
    if (!isMoving && canFlee) Show(wayOut, true);       // it stands where it stood
}

// Around everybody who lives and is to be seen. Some take more room than their tile: a blocker of another shape stands for them.
bool CombatController::FindWay(bool testRun) {
    // Blockers stand only for the length of the search: raised here, and taken down again right
    // after `FindPath`.
    combatCycler->combatAbilities->EnableEntityBuffers(true, true, true);
    std::vector<Handle<Object>> large;
    for (const Handle<EntityStats>& stats : combatCycler->allEntityStats) {
        // Only those whose own blocker has just been raised change to the second one. They are
        // kept in `large`, so that the same ones can be hidden afterwards.
        if (!stats || !stats->secondaryBuffer || !IsOn(stats->myBuffer)) continue;
        Show(stats->myBuffer, false);
        Show(stats->secondaryBuffer, true);
        large.push_back(stats->secondaryBuffer);
    }
    const Vec2 start = HalfEven(Vec2(object.Position())), goal{float(clickPointX), float(clickPointY)};
    tempX = int(start.x);
    tempY = int(start.y);
    findPaths->FindPath(testRun, entityStats, start, goal, entityController->avoidanceTiles, entityController->avoidanceTilemaps, false, 0, false,
                        combatCycler->heroesList.Contains(object));
    for (const Handle<Object>& blocker : large) Show(blocker, false);
    combatCalculator->DisableAllEntityBuffers(false);
    lastPos = pos;
    // The walk keeps its own copy and does not depend on what happens to `closedList` in a later
    // search.
    movementList = findPaths->closedList.Copy();
    walkCounter = -1;
    newDestinationInitiated = true;
    // The way begins with the tile it stands on, so a single entry means that there is no step to
    // take.
    return movementList.Count() > 1;
}

void CombatController::SetOut() {
    const UIState& shown = Shown();
    const GameVariables& game = Variables();
    hasMoved = combatCycler->moved = true;
    combatCycler->ToggleButtons(false);
    DisarmSkip();
    // The wait of 0.1 seconds lets the walk get going before the tiles in reach are marked anew.
    RefreshMoves(0.1f);
    if (!IsOn(Tracker::ST->GMTutorialHolder)) Show(shown.InBattle().delayTurnButton, false);
    ToggleStanceOff();
    anim->speed = speedModifier * moveAnimSpeed;
    combatCycler->actionInProgress = isMoving = true;
    ShowTurnMark(false);
    for (const Handle<CircleProjector>& ring : {game.rangeRing, game.rangeRingInner}) if (ring) ring->object.SetActive(false);

    const List<Vec2> steps(newList);                    // without its own tile, and no more than it may take
    // Turns the way round, so that the goal comes to stand at 0 and `walkCounter` can count down
    // to it. With five tiles ahead and a `moveLimit` of 3, entries 3, 2 and 1 are taken, and
    // `walkCounter` starts at 2, the nearest tile.
    for (int i = std::min(movementList.Count() - 1, moveLimit); i >= 1; --i) steps.Add(movementList[i]);
    movementList = steps;
    walkCounter = steps.Count() - 1;
    anim->SetFloat(ParameterIds::combatMoveX, 1);
    // It heads for the first tile at once, but that step is only paid for when `TakeStep` runs on
    // reaching it.
    pos = {steps[walkCounter], depth};
}

// It is there already, or there is no way.
void CombatController::StayHere() {
    Log::Line("Movement Count Less than 0");
    // Already there: raising `isMoving` sends it through the usual arrival, so that buttons,
    // traits and taunts get their turn as after a real walk.
    if (movementList.Count() == 1 && IsOwnTile(movementList[0])) {
        pos = {movementList[0], depth};
        isMoving = true;
    } else {
        const Handle<Object> target = combatCycler->currentTarget;
        // No way leads to the goal, so the current target is noted as failed, and not twice.
        if (target && !combatCycler->failedTargets.Contains(target)) combatCycler->failedTargets.Add(target);
        ResetColliders();
    }
    if (runningAfraid) EndAfraid();
}

void CombatController::RefreshMoves(float delay) {
    // An earlier run may still be waiting out its delay; unless it is stopped, both would mark
    // tiles.
    showMovePositions.Stop();
    showMovePositions = Run(ShowMovePositions(delay, 0));
}

Routine CombatController::ShowMovePositions(float delay, int moveCountOffset) {
    Log::Line("FROM 1: ", object.name);
    co_await Seconds(delay);
    if (!combatCycler) co_return;
    CombatCycler& battle = *combatCycler;
    // Asked after the wait, since the turn may have passed on meanwhile. `showAvailableMoves` is
    // lowered once the marks are set, and `TakeStep` raises it again, so without a step the work
    // is not repeated.
    if (!IsItsTurn() || !battle.roundBegun || isMonster || !battle.showAvailableMoves) co_return;
    battle.availableMoves.Clear();
    battle.showAvailableMovesNum = 0;
    battle.combatAbilities->EmptyHighlightHolder();
    battle.AssessAvailablePositions(*this, moveCountOffset);
    battle.showAvailableMoves = false;
}

// ---- On the way

void CombatController::Wade() {
    EntityController& body = *entityController;
    body.rippleTimer -= Time::frame;
    if (body.inWater && isMoving) body.MakeRipples();
    // At rest the ground is not felt again. On the way it is felt 0.4 below the object's position.
    if (SamePlace(object.Position(), pos)) return;
    body.FeelGround(object.Position() - Vec3(0, 0.4f));
    // This runs again and again while the water fades, so a fading under way must not be joined by
    // a second one.
    if (body.waterFading && !wading_.IsRunning()) wading_ = Run(FadeWater());
}

Routine CombatController::FadeWater() {
    // On a field without water nothing fades once the fighter has checked in; before that it does
    // even there.
    const bool isDryField = !combatCycler || !IsOn(combatCycler->waterPresence);
    if (isDryField && checkedIn) co_return;
    while (entityController->waterFading && entityController->waterOverlay) {
        entityController->FadeWater(3, 1);
        co_await NextFrame;
    }
}

bool CombatController::Walk() {
    const Vec3 reached = MoveTowards(object.Position(), pos, entityMoveSpeed * Time::frame);
    const bool isThere = SamePlace(reached, pos);
    object.SetPosition(isThere ? pos : reached);            // who stands where is found by the very spot
    SetMainLayers(byPlace);
    SetShieldLayers();
    if (isThere && !StandOnTile()) return false;
    if (isMoving) CarryWards();
    return true;
}

void CombatController::CarryWards() const {
    WardMasterController& wards = Wards();
    if (wards.wardCarrier.Contains(object)) wards.UpdateWardPositionsInbetween();
}

bool CombatController::StandOnTile() {
    // `TakeStep` sets `animDelay` to 1, which spares the stride at the next landing. If no step
    // follows there, the next frame finds 0 and brings the legs to rest.
    if (animDelay == 0) for (const int way : {ParameterIds::combatMoveX, ParameterIds::combatMoveY}) anim->SetFloat(way, 0);
    animDelay = 0;
    if (!hitMovementStep && entityStats->totalHitPoints > 0) CheckStepLanding();
    // Asked after the landing, because the wards on this tile may have taken the last hit points.
    if (entityStats->totalHitPoints <= 0) {
        ToggleStanceOff();
        return isMoving = false;
    }
    // Steps go on until `walkCounter` has come down to `moveTarget`. The second test keeps the
    // index inside the list.
    if (walkCounter > moveTarget && walkCounter < movementList.Count()) TakeStep();
    if (isMoving) FollowWalk();
    if (isMoving || combatCycler->roundOver) return true;
    if (anim->StateTag() == "Idling") ShowIdlePose();
    SetShieldLayers();
    return true;
}

void CombatController::CheckStepLanding() {
    combatCycler->CheckForWardInteraction(*entityController);
    hitMovementStep = true;
}

void CombatController::TakeStep() {
    if (const Handle<Object> mark = combatCycler->animated_movement_highlighter) mark->Destroy();
    anim->SetFloat(ParameterIds::combatMoveX, 1);
    animDelay = 1;                                      // it strides on from tile to tile
    walkPosition = movementList[walkCounter];
    --moveLimit;
    ++lastMoved;
    combatCycler->showAvailableMoves = true;
    if (!isAttacking) TurnTo(walkPosition.x);
    pos = {walkPosition.x, walkPosition.y, depth};
    // Lowered together with the new `pos`: the landing there is then checked once, and
    // `FollowWalk` does not arrive before that has happened.
    hitMovementStep = false;
    --walkCounter;
    DoMoveEffects();
    lastPos = pos;
}

bool CombatController::DoMoveEffects() {
    if (!combatCycler) return false;
    // Works on a copy and from its end, since `CycleDown` may take effects away. Those gone in the
    // meantime are passed over.
    const List<Handle<StatChange>> effects = entityStats->statChange.Copy();
    for (int i = effects.Count() - 1; i >= 0; --i) {
        if (!effects[i]) continue;
        StatChange& effect = *effects[i];
        const bool isMired = effect.SB->mired > 0, leavesTrail = effect.SB->trailing > 0;
        // Effects that count by moves go on here. Those that count by turns do so only if they
        // mire or leave a trail, so these wear down with each step as well.
        if (!effect.cycleOnMoveEnd && !(effect.cycleOnNewTurn && (isMired || leavesTrail))) continue;
        if (isMired) Sounds().Play(Cues::mireHolds);
        if (leavesTrail) Sounds().Play(Cues::groundGivesWay);
        effect.CycleDown();
        OutlineFlash{.fighter = *this, .outline = entityController->outlinerSpriteRenderer, .color = {1, 1, 1, 1}, .size = 32,
            .seconds = 0.001f, .ends = false, .fadeSpeed = 5, .fadeFrom = 0.5f, .fadeTo = 0}.Start();
    }
    // `TakeStep` counts this up before the effects work, so they see the steps taken since the
    // last call.
    lastMoved = 0;
    if (entityStats->totalHitPoints > 0) return false;
    combatCalculator->Run(combatCalculator->InitiateDeath(object));
    if (IsItsTurn()) combatCycler->SkipTurn();              // others may make it walk
    return true;
}

// Traits that wait for a walk's end feel its last step, and the landing.
void CombatController::FollowWalk() {
    if (walkCounter < 0) featController->RunTraits("postMove");
    WardMasterController& wards = Wards();
    wards.UpdateWardPositions();
    // Wards that are carried along can reach heroes who have not moved, so these are checked here.
    // The one whose turn it is gets left out.
    if (wards.wardCarrier.Contains(object))
        for (const Handle<Object>& hero : combatCycler->heroesList.Copy())
            if (hero && hero != combatCycler->currentEntity) combatCycler->CheckForWardInteraction(*hero->Get<EntityController>());
    if (trailRenderer) trailRenderer->sortingOrder = int(myLayerOrder) - 1;
    if (!hitMovementStep) return;
    // The comparison below reads entry 0, so an empty list is given the tile it stands on.
    if (movementList.IsEmpty()) movementList.Add(HalfEven(Vec2(object.Position())));
    // Entry 0 is the goal, as `SetOut` turned the way round. Both the count and the place must
    // agree.
    if (walkCounter == -1 && SamePlace(Vec2(object.Position()), movementList[0])) Arrive();
}

// ---- Arriving

void CombatController::Arrive() {
    CombatCycler& battle = *combatCycler;
    // What counts is whose turn it is, not who has walked: somebody else moved in a hero's turn
    // gives the buttons back too, unless it is summoned.
    const bool isHerosTurn = battle.currentEntity && battle.heroesList.Contains(battle.currentEntity);
    Log::Line("I reached my destination: ", object.name);
    if (battle.roundBegun) Variables().arrivedAtDestination = true;
    battle.combatAbilities->EmptySecondaryHighlightHolder();
    if (const Handle<Object> goal = battle.final_animated_movement_highlighter) goal->Destroy();
    if (isHerosTurn && !summoned) {
        RefreshMoves(0);
        battle.ToggleButtons(true);
    }
    isMoving = false;
    // Takes back the walking speed that `SetOut` gave the animator.
    anim->speed = speedModifier * animSpeed;
    if (isHerosTurn && IsItsTurn() && runningAfraid) EndAfraid();
    battle.roundBegun ? ArriveOnTurn() : ArriveOnField();
}

void CombatController::ArriveOnTurn() {
    CombatCycler& battle = *combatCycler;
    ResetColliders();
    ToggleStanceOn();
    battle.actionInProgress = false;
    // The player gets the buttons back if somebody else has the turn or the walker is played by
    // hand. Otherwise it goes on to act by itself, and one who runs in fear only ends its flight.
    if (!IsItsTurn() || !PlaysItself()) battle.ToggleButtons(true);
    else {
        if (!runningAfraid && !battle.beforeAfriadOver && battle.IsTurnOpen()) battle.Get<AutomaticTurns>()->RunActionSetup();
        if (runningAfraid) EndAfraid();
    }
    if (!fullAuto && !onAuto) battle.CheckFleePosition();
    if (!isMonster && IsItsTurn() && !isAttacking && battle.isHandedOver) battle.combatAbilities->ShowAttackOptions(object.Position(), *this, true, false, false, "");
}

// The walk was its way in. Whoever is surprised in camp has no time to boast.
void CombatController::ArriveOnField() {
    if (isMonster || !Variables().ambushed) {
        InitialTaunt();
        combatCycler->CheckForAuras(*this, false, {});
    }
    newDestinationInitiated = false;
}
