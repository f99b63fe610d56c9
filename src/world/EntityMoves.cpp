/*
 * Turns a goal into points to walk to and keeps a creature's flags, facing and animation in step
 * with that. A plan fills `movementList`, `SetOut` turns it round and starts the walk, and
 * `TakeNextPoint` then moves `pos` from point to point, so a plan has to come before `SetOut`.
 * Wandering does without the list and sets `pos` straight to a tile. Scene walks and the day's
 * schedule use the same plan, while a follower copies the leader's list, which is already turned
 * round. Routines that wait look at shared flags again afterwards, because another walk may have
 * begun meanwhile.
 */
#include "world/EntityController.h"
#include "combat/FollowerController.h"
#include "core/FindPathing.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/Tracker.h"
#include "exploration/PlayerController.h"
#include "magic/SpellDetails.h"
#include "platform/Animator.h"
#include "platform/Log.h"
#include "platform/Random.h"
#include "platform/SpriteRenderer.h"
#include "presentation/LayerPositionMatcher.h"
#include "rules/EntityStats.h"
#include "world/DailyBehaviorController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"
#include "world/SpawnEntites.h"
#include "world/TownsfolkPaths.h"

Vec3 EntityController::RoundedPlace() const {
    const Vec3 place = object.Position();
    return {HalfEven(place.x), HalfEven(place.y), 0};
}

// Flying and walking creatures are stopped by different layers, so the straight line in
// `PlanStraightOrAround` has to be tested with the right mask.
static Layers MoveMask(const EntityController& it) {
    const GameVariables& game = Variables();
    return it.isFlying ? game.flyingMoveMask : game.groundedMoveMask;
}

// ---- Ways

void EntityController::FindWay(Vec3 from, Vec3 to, bool avoids) {
    if (avoids) findPaths->FindPath(false, entityStats, from, to, avoidanceTiles, avoidanceTilemaps);
    else findPaths->FindPath(false, entityStats, from, to);
    // A copy, since the next search with the same `findPaths` may change its list. The counter of
    // -1 keeps `TakeNextPoint` from walking this list while it still runs from start to goal.
    movementList = findPaths->closedList.Copy();
    walkCounter = -1;
}

// The search gives the way from the creature's own tile on; it walks from the list's end.
bool EntityController::SetOut() {
    if (movementList.Count() <= 1) return false;
    // Leaves out point 0, the tile it stands on. A way A, B, C becomes C, B with the counter at 1,
    // and `pos` is B at once. The counter is not lowered here, so `TakeNextPoint` hands out B
    // first. A list of one point or none is left as it was.
    const List<Vec2> backwards(newList);
    for (int i = movementList.Count() - 1; i >= 1; --i) backwards.Add(movementList[i]);
    movementList = backwards;
    walkCounter = movementList.Count() - 1;
    anim->SetFloat("MoveX", 1);
    anim->SetEnabled(true);
    pos = {movementList[walkCounter], -1};
    return currentlyMoving = true;
}

static void StartWalking(EntityController& it) {
    // Clearing `pickAction` is also the sign by which waiting `MoveEntity` routines end. The speed
    // is set anew because `TakeNextPoint` and `FollowPlayerX` change it.
    it.pickAction = false;
    it.anim->SetFloat("AnimalWalkSpeed", it.walkAnimSpeed);
    it.animalMoveSpeed = it.walkSpeed;
}

// The line is tested from where the body really is, but a search begins at the rounded tile.
// `avoids` matters for the search alone, not for a clear line.
void EntityController::PlanStraightOrAround(Vec3 goal, bool avoids) {
    const Vec3 start = RoundedPlace();
    roundedStartingPos = {int(start.x), int(start.y), 0};
    if (Physics::IsBlocked(object.Position(), goal, MoveMask(*this))) FindWay(start, goal, avoids);
    else {
        // The goal stands twice because `SetOut` drops the first point and refuses a list of fewer
        // than two. What remains is one point, the goal.
        movementList = List<Vec2>{goal, goal};
        walkCounter = -1;
    }
}

bool EntityController::GoToLocation(Vec3 goTohere) {
    if (IsGone()) return false;
    const Vec3 start = RoundedPlace();
    const auto failedBefore = [&](Vec3 place) { return SamePlace(place, lastFailedMovePos1) || SamePlace(place, lastFailedMovePos2); };
    // Spares a search that has just failed, in either direction: after failing from (2,3) to
    // (9,3), it gives up at once on that pair until it stands on another tile or gets another
    // goal.
    if (failedBefore(goTohere) && failedBefore(start)) return false;
    PlanStraightOrAround(goTohere, false);
    if (SetOut()) StartWalking(*this);
    else {
        lastFailedMovePos1 = start;
        lastFailedMovePos2 = goTohere;
    }
    CheckFlip(pos.x, object.Position().x);
    return !movementList.IsEmpty();
}

void EntityController::TakeNextPoint() {
    anim->SetFloat("MoveX", 1);
    anim->SetEnabled(true);
    // With no point left, the animator is still switched on, but `pos` and the speed stay as they
    // are.
    if (walkCounter < 0 || walkCounter >= movementList.Count()) return;
    walkPosition = {movementList[walkCounter], 0};
    animDelay = 1;
    // Has to come before `pos` changes, as it compares the new point with the one before.
    CheckFlip(walkPosition.x, pos.x);
    pos = {walkPosition.x, walkPosition.y, -1};
    --walkCounter;
    // The pet hurries while it is far behind. The counter is already lowered here: of five points
    // the first two are walked at 4 and the last three at 2.
    if (Variables().petIdentifier == Handle<Object>(object)) animalMoveSpeed = walkCounter >= 2 ? 4 : 2;
}

// `pos` and `currentlyMoving` are not touched, so the point taken last remains its target.
void EntityController::StopMovement() {
    movementList.Clear();
    walkCounter = -1;
    entityState->pursuing = false;
}

// ---- Wandering

// Out of a wall: back to the mark where it came into the scene, or a little toward the open.
void EntityController::LeaveWall() {
    const SceneController& scene = **SceneController::sceneController;
    const auto goHome = [&] {
        const Handle<Object> mark = scene.spawnEntities ? scene.spawnEntities->object.Child(object.name) : Handle<Object>();
        if (mark) object.SetPosition(mark->Position());
        return bool(mark);
    };
    // `pos` has to follow the body wherever it is put by hand, or it would walk back to the old
    // point.
    if (entityStats->isAnimal && Physics::At(object.Position(), unblockableMask) && goHome()) pos = object.Position();

    const Layers walls = Layers::Named({"Obstructions", "Ceiling", "Gates", "MinorObstructions", "HeroBlocker", "TransparentFX"});
    if (!isMonster || entityStats->isBoss || isHero || isTownsfolk || !Physics::At(object.Position(), walls)) return;
    Log::Line(object.name, " is stuck");
    // Without a mark, it takes the first direction whose point 20 times as far is free of walls,
    // and moves by one length of that direction. Points between are not tested. If none is free,
    // it stays.
    if (!goHome()) for (const Vec2 direction : Variables().directionTest1) {
        if (Physics::At(Vec2(object.Position()) + direction * 20, walls)) continue;
        object.SetPosition(object.Position() + Vec3(direction));
        break;
    }
    pos = {Vec2(object.Position()), -1};
}

// People do not stop where another one stands, or is about to: the party would see only one of them.
static bool IsTaken(Vec2 tile, const EntityController& by) {
    if (!by.isTownsfolk) return false;
    for (const Handle<EntityController>& other : by.sceneController->allTownsfolk) {
        if (!other || &*other == &by || !other->mySpriteRenderer->IsEnabled()) continue;
        // Both the point another one is walking to and the next place of its day count. Someone
        // with `pos` at (4,2) whose day leads to (7,2) keeps both tiles taken.
        if (SamePlace(Vec2(other->pos), tile) || (other->dailyBehaviors && SamePlace(other->dbController->nextTargetLocation, tile))) return true;
    }
    return false;
}

// While it finds no way it tries another one in every frame, so that several of these may be waiting. The first that sets out ends
// the others: they looked at the ground from where it no longer stands.
Routine EntityController::MoveEntity(Vec3 moveDirection) {
    originalPos = {pos.x, pos.y, 0};
    for (int steps = walkDistance - 1; steps >= 0; --steps) {
        // The whole distance is tried in one go: from (5,5) with direction (1,0) and a distance of
        // 3, the tile tested is (8,5). Further rounds are for ground refused by
        // `CheckAdherenceTiles`; anything else in the way ends the routine in that round.
        const Vec3 way = moveDirection * float(walkDistance);
        secondTestPos = Vec3(HalfEven(Vec2(originalPos))) + way;
        if (Physics::IsBlocked(originalPos, secondTestPos, moveMask) || CheckAvoidanceTiles(secondTestPos) || CheckRefusalTiles(secondTestPos) || IsTaken(secondTestPos, *this)) {
            LeaveWall();
            if (steps == 0) {
                if (walkDistance > 1) waitCounter += float(walkDistance - 1) * 1.5f;
                actionOption = 0;
                walkDistance = Random::Whole(1, 4);
                if (walkDistance == 1) pickAction = true;
            }
            co_return;
        }
        if (CheckAdherenceTiles(secondTestPos)) {
            // Makes this the last round, even if `pickAction` is set again during the wait.
            steps = 0;
            lastPosition = object.Position();
            pos = Vec3(HalfEven(Vec2(pos)) + Vec2(way), pos.z);
            animDelay = 1;
            anim->SetFloat("MoveY", 1);
            anim->SetEnabled(true);
            StartWalking(*this);
            // A loop of standing about would otherwise go on while it walks.
            for (const char* flag : {"Constantly_Idling", "Idling", "LoopIdle", "Working", "LoopWork"}) anim->SetBool(flag, false);
            currentlyMoving = true;
            waitCounter += 1.5f;
        }
        CheckFlip(pos.x, object.Position().x);
        co_await Seconds(1 / walkSpeed);
        // Cleared by `StartWalking`, whether in this routine or in another one that set out during
        // the wait.
        if (!pickAction) co_return;
    }
}

// ---- Walks that a scene asks for

void EntityController::TimelineMove(Vec2 clickPointFloat) {
    Log::Line("TimelineMove: ", object.name, " ", clickPointFloat.x, " ", clickPointFloat.y);
    // A tile that is blocked starts no search, and an earlier list stays as it was.
    const Vec2 tile{HalfAway(clickPointFloat.x), HalfAway(clickPointFloat.y)};
    if (Physics::At(tile, moveMask)) Log::Line("HIT SOMETHING");
    else {
        Log::Line("Hit Nothing");
        FindWay(RoundedPlace(), tile, false);
        if (SetOut()) {
            anim->SetFloat("AnimalWalkSpeed", animalMoveSpeed / 3.5f);
            anim->SetBool("Constantly_Idling", false);
        }
        CheckFlip(pos.x, object.Position().x);
    }
    if (movementList.Count() < 2) return;
    Log::Line("Movement count  > 1");
    // The last entry is the first step, so it looks where it sets off to, not toward the goal.
    CheckFlip(movementList.Last().x, object.Position().x);
}

void EntityController::BeginMoveSpecialized(Vec3 goTohere, float delayTime, bool destroyIfFailed) {
    Run(GoToLocationSpecailzed(goTohere, delayTime, destroyIfFailed));
}

Routine EntityController::GoToLocationSpecailzed(Vec3 goTohere, float delayTime, bool destroyIfFailed) {
    Log::Line(object.name, " is GOING TO LOCATION: ", goTohere.x, " ", goTohere.y);
    findPaths->FindPath(false, entityStats, object.Position(), goTohere);
    // Searched before the wait and kept apart, since another search may run during the delay. The
    // way therefore starts where it stood when called, so it should not be moved meanwhile.
    const List<Vec2> way = findPaths->closedList.Copy();
    co_await Seconds(delayTime);
    const Handle<FollowerController> bond = Get<FollowerController>();
    if (!way.IsEmpty()) {
        if (bond) bond->SetEnabled(false);
        movementList = way;
        walkCounter = -1;
        if (SetOut()) StartWalking(*this);
        CheckFlip(pos.x, object.Position().x);
        currentlyMoving = true;
    } else if (destroyIfFailed) {
        // Nothing is destroyed here: the picture is hidden, and a follower also starts its
        // `TimeOut`, whose routine is kept in the tracker's list.
        mySpriteRenderer->SetEnabled(false);
        if (bond) Tracker::ST->spellDetails->environmentConditionSpells.Add(bond->Run(bond->TimeOut(2)));
    }
}

// ---- Its day

// Whoever only wanders steps aside for somebody whose day leads there.
static void MakeRoom(const EntityController& it) {
    for (const Handle<EntityController>& other : it.sceneController->allTownsfolk) {
        // Those with a day of their own are left alone, or two with the same target would keep
        // sending each other off.
        if (!other || &*other == &it || !other->moves || other->dailyBehaviors || !SamePlace(Vec2(other->pos), Vec2(it.pos))) continue;
        other->actionOption = 0;
        other->walkDistance = 1;
        other->pickAction = true;
    }
}

// Needs a `dbController` and a valid entry for the current time step; neither is tested.
static const TownsfolkPaths& PlaceNow(const EntityController& it) { return *it.dbController->myPaths[it.dbController->currentTimeStep]; }

static void ShowMarkerLikeBody(const EntityController& it) { if (it.actionAlert) it.actionAlert->SetActive(it.mySpriteRenderer->IsEnabled()); }

static void GetUp(EntityController& it) {
    it.entityState->sleeping = false;
    it.anim->SetBool("Sleeping", false);
}

Routine EntityController::GoToDailyLocation() {
    if (!PlaceNow(*this).enterBed) GetUp(*this);
    ShowMarkerLikeBody(*this);
    for (const char* flag : {"Idling", "LoopIdle", "Working", "LoopWork"}) anim->SetBool(flag, false);
    clickPoint2DInt = dbController->nextTargetLocation;
    CheckFlip(clickPoint2DInt.x, object.Position().x);
    // The random wait keeps people whose step changes together from setting off at the same
    // moment.
    co_await Seconds(Random::Real(0, 0.5f));
    if (!dailyBehaviors) co_return;                     // a scene needs it here
    PlanStraightOrAround(clickPoint2DInt, true);
    if (SetOut()) anim->SetFloat("AnimalWalkSpeed", walkAnimSpeed);
    CheckFlip(pos.x, object.Position().x);
    // Set even if there was nothing to walk, as when it is already there. `CheckDailyPosition`
    // clears it on arrival.
    currentlyMoving = true;
}

void EntityController::CheckDailyPosition() {
    const Vec3 place = object.Position();
    // An exact comparison, so the body has to be put precisely on the target before the action
    // begins.
    if (Vec2(place) != dbController->nextTargetLocation) return;
    currentlyMoving = false;
    MakeRoom(*this);
    InitiateDailyAction();
    dbController->completedAction = true;
}

void EntityController::InitiateDailyAction() {
    DailyBehaviorController& day = *dbController;
    const TownsfolkPaths& place = PlaceNow(*this);
    if (place.performIdle) InitiateIdleAction(true);
    if (place.performWork) InitiateWorkAction(true);
    if (day.WasIAtADoor()) {
        if (day.IsOfSceneKind(place)) day.DisableVisibility();
        else {
            day.EnableVisibility();
            object.SetPosition(day.myPaths[day.nextTimeStep]->thisLocation);
            pos = object.Position();
        }
    }
    if (place.enterBed) {
        // The body is hidden because a copied bed shows the sleeper instead. `isInBed` keeps a
        // second bed from being made.
        day.DisableVisibility();
        const auto kind = SceneController::sceneController->m_locationState;
        if ((kind == SceneController::LocationState::Indoor || kind == SceneController::LocationState::Underground) && !day.isInBed) {
            GenerateSleeper(day.bedLocation, day.bedColor, day.bedFlipped);
            day.isInBed = true;
        }
    }
    // A place with both bed flags ends with the creature awake and its bed removed, because
    // leaving is handled after entering.
    if (!place.enterBed || place.exitBed) GetUp(*this);
    if (place.exitBed) {
        day.isInBed = false;
        if (day.IsOfSceneKind(place)) day.EnableVisibility();
        if (day.myBed) day.myBed->Destroy();
    }
    // Comes last, since the marker copies the visibility that the steps above may have changed.
    ShowMarkerLikeBody(*this);
}

void EntityController::GenerateSleeper(Vec3 XYZLoc, const std::string& bedColor, bool flipped) {
    const List<Handle<Object>>& beds = SceneController::sceneController->availableBeds;
    const auto says = [&](std::string_view word) { return bedColor.find(word) != std::string::npos; };
    // The words give the index into the beds: neither is 0, "blue" 1, "double" 2 and both 3. If
    // the scene has too few beds, nothing happens, and it is not marked as sleeping either.
    const int kind = (says("double") ? 2 : 0) + (says("blue") ? 1 : 0);
    if (kind >= beds.Count()) return;
    bedSleeper = beds[kind];
    entityState->sleeping = true;
    if (!dbController) return;
    const Handle<Object> bed = bedSleeper->Copy(Vec3(XYZLoc.x, XYZLoc.y));
    bed->SetRotation(bedSleeper->Rotation());
    // The z of the location is no depth here but the bed's scale along x, so -1 mirrors it.
    bed->SetLocalScale({XYZLoc.z, bed->LocalScale().y, bed->LocalScale().z});
    bed->name = object.name + "bed";
    dbController->myBed = bed;
    for (const Handle<Object>& part : bed->Children()) {
        if (const Handle<SpriteRenderer> picture = part->Get<SpriteRenderer>()) picture->flipX = flipped;
        const Handle<LayerPositionMatcher> matcher = part->Get<LayerPositionMatcher>();
        if (!matcher || part->SiblingIndex() > 1) continue;         // the sleeper and its blanket
        matcher->myHost = object;
        matcher->myHostSpriteRenderer = mySpriteRenderer;
        matcher->layerOffset += int(dbController->sleepYOffset);
        matcher->SetEnabled(true);
    }
}

// ---- Behind the leader

void EntityController::FollowPlayer() {
    anim->SetBool("Idling", false);
    anim->SetBool("Working", false);
    walkCounter = -1;
    movementList = playerController->movementList.Copy();           // its own: the leader goes on changing the other
    // The leader's list is already in walking order, so `SetOut` must not turn it again. With one
    // point or none, `pos` stays and the counter remains -1.
    if (movementList.Count() > 1) {
        walkCounter = movementList.Count() - 1;
        anim->SetFloat("MoveX", 1);
        anim->SetEnabled(true);
        pos = {movementList[walkCounter], -1};
    }
    CheckFlip(pos.x, object.Position().x);
    currentlyMoving = true;
}

void EntityController::FollowPlayerX() {
    if (followXTimer > 0) return;
    followXTimer = 0.1f;
    anim->SetBool("Idling", false);
    anim->SetBool("Working", false);
    GoToLocation(Tracker::ST->player->Position());
    // Has to follow `GoToLocation`, which sets the plain walking speed. Five points left give 3,
    // two give 2, and an empty list gives 1. A clear straight line leaves one point and so gives
    // 1, however long it is.
    animalMoveSpeed = float(Clamp(movementList.Count(), 1, 3));
    anim->SetFloat("AnimalWalkSpeed", animalMoveSpeed);
}
