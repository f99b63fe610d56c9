/*
 * Plans the leader's walks and carries them out frame by frame. GoToLocation and TimelineMove turn
 * a place into movementList, either one straight line or a path from the finder, which SetOut
 * reverses. WalkOn then moves toward pos, and at each arrival TakeNextPoint puts the next point
 * into pos until walkCounter falls to -1 and Rest ends the walk. Speed, facing, torchlight and the
 * pet are kept in step along the way. Whoever changes movementList must set walkCounter and pos to
 * match.
 */
#include "exploration/PlayerController.h"
#include "core/FindPathing.h"
#include "core/GameVariables.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "core/Signs.h"
#include "core/TileGeometry.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "input/FixedJoystick.h"
#include "magic/SpellDetails.h"
#include "platform/Animator.h"
#include "platform/Camera.h"
#include "platform/Content.h"
#include "platform/Input.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/CameraController.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "text/LocalizationHelper.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

// ---- Speed

float PlayerController::WalkingSpeed(float slowest) const {
    const List<Handle<EntityStats>>& members = partyController->allCharacterStats;
    // Quickness comes from the first member: a totalSPD of 20 adds 1, and one below 10 takes
    // nothing away.
    const float quickness = members.IsEmpty() ? 0 : (members[0]->totalSPD - 10) / 10, most = myEntityController->entityState->sneaking ? 1 : 1.5f;
    // The limits hold for baseSpeed alone, so slowDown can still push the result below slowest.
    // Upright, 3.5 is cut to 3, and with a totalSPD of 20 and no other effect the leader walks at
    // 4; sneaking, 1.75 + 1 gives 2.75.
    return Clamp(baseSpeed, slowest, 3.f) - slowDown + Tracker::ST->spellDetails->longstrideSpeed + Clamp(quickness, 0.f, most);
}

void PlayerController::FindSpeed() { moveSpeed = Scene().TakesClicks() ? WalkingSpeed(0.5f) : baseSpeed - slowDown; }

void PlayerController::ResetLongstride() {
    SpellDetails& spells = *Tracker::ST->spellDetails;
    // From 1 on the spell counts as over, so repeated calls change nothing.
    if (spells.longstrideTimer >= 1) return;
    spells.longstrideTimer = 1;
    spells.longstrideSpeed = 0;
    spells.ResetBasicOutlines();
    for (const Handle<EntityController>& member : partyController->allCharacterControllers) member->interruptFade = false;
    myEntityController->interruptFade = false;
}

// ---- To a place pointed at

void PlayerController::GoToLocation(bool nonClickSystem) {
    if (Shown().isDragging) return;
    currentlyMoving = true;
    clickDamper += 2;
    CallPet();
    if (Time::scale == 0) return;
    // With nonClickSystem the caller must have put the goal into clickPointFloat beforehand.
    if (!nonClickSystem) clickPointFloat = GF::SafeScreenToWorldPoint(*mainCamera, Input::Pointer());
    clickPointInt = HalfAway(clickPointFloat);
    clickPointX = int(clickPointInt.x);
    clickPointY = int(clickPointInt.y);
    // Entry 0 is the goal, since lists are stored from the goal backwards. Pointing at the same
    // tile again therefore keeps the path.
    if (!movementList.IsEmpty() && movementList[0] == clickPointInt) return;            // it is on its way, or there

    movingInStraightLine = false;
    // A goal inside a wall is allowed when the leader walks there to act, because it then stops
    // short of it.
    if (!WalksToAct() && Physics::At(clickPointInt, ignoreMask)) Log::Line("Nobody can walk to ", clickPointInt, ".");
    else if (IsWayClear()) {
        const bool isTight = std::ranges::any_of(std::array{Vec2{0.5f, 0}, Vec2{-0.5f, 0}, Vec2{0, 0.5f}, Vec2{0, -0.5f}},
                                                 [&](Vec2 side) { return Physics::IsBlocked(clickPointFloat, clickPointFloat + side, ignoreMask); });
        // With a wall within half a unit on one of four sides the exact point is too close to it,
        // so the tile's middle is used. MoveInStraightLine reads the changed value.
        if (isTight) clickPointFloat = clickPointInt;
        MoveInStraightLine();
    } else WalkAround();
}

static Layers Water() { return Layers::Named({"Water"}); }

// Where something lives in the water, nobody is led through it who is on the way to the other shore.
static bool GoesAroundWater(Vec2 from, Vec2 to) {
    // If either end lies in water, it cannot be avoided.
    if (Physics::At(from, Water()) || Physics::At(to, Water())) return false;
    for (const Handle<EntityController>& it : Scene().allEntities) if (it && it->needsWater && it->object.IsActive()) return true;
    return false;
}

bool PlayerController::IsWayClear() const {
    const Vec2 from = object.Position();
    // The line is tested to the tile's middle, but the exact point must be free as well. Water in
    // between blocks the straight way just when GoesAroundWater says so.
    return !Physics::IsBlocked(from, clickPointInt, ignoreMask) && !Physics::At(clickPointFloat, ignoreMask) &&
           !(Physics::IsBlocked(from, clickPointInt, Water()) && GoesAroundWater(from, clickPointInt));
}

// To somebody or something it goes only so near that the two can deal with each other.
void PlayerController::MoveInStraightLine() {
    const Vec2 here = object.Position(), way = clickPointFloat - here;
    const float length = Length(way);
    // Stops one unit before the target: from (0, 0) to (4, 0) the factor is 3/4 and the goal (3,
    // 0). Within one unit the leader stays where it is, which also avoids a division by 0.
    const Vec2 goal = !WalksToAct() ? clickPointFloat : length > 1 ? here + way * ((length - 1) / length) : here;
    anim->SetBool("Constantly_Idling", false);
    anim->SetFloat("MoveX", 1);
    movingInStraightLine = true;
    movementList = List<Vec2>{goal};
    // The single point is already in pos. On arrival TakeNextPoint takes it once more, which
    // lowers the counter to -1 and lets Rest follow.
    walkCounter = 0;
    pos = {goal, -1};
    CheckFlip(goal.x, here.x, false);
}

void PlayerController::WalkAround() {
    FindWay(WalksToAct());
    if (movementList.IsEmpty()) Log::Line("There is no way to ", clickPointInt, ".");
    if (SetOut()) {
        anim->SetBool("Constantly_Idling", false);
        LookAround();
    }
    CheckFlip(pos.x, object.Position().x, true);
    newDestinationInitiated = false;
}

// Close beside a wall the leader's own tile may be the wall's.
Vec2 PlayerController::FreeTile() const {
    const Vec2 here = object.Position(), own = HalfEven(here);
    if (!Physics::At(own, ignoreMask)) return own;
    Vec2 nearest = own;
    // A free neighbour counts if it is nearer than 2 units. If there is none, the blocked tile
    // itself is returned.
    float least = 2;
    for (const Vec3 aside : GF::surroundingTiles) {
        const Vec2 tile = own + Vec2(aside);
        const float distance = Distance(here, tile);
        if (distance >= least || Physics::At(tile, ignoreMask)) continue;
        nearest = tile;
        least = distance;
    }
    return nearest;
}

void PlayerController::FindWay(bool nearMode) {
    const Vec2 own = HalfEven(Vec2(object.Position())), start = FreeTile();
    const bool keepsDry = GoesAroundWater(start, clickPointInt);
    findPaths->FindPath(false, myEntityController->entityStats, start, clickPointInt, keepsDry ? Variables().waterTileNames : List<std::string>(),
                        keepsDry ? Scene().avoidanceTilemaps : List<Handle<Tilemap>>(), nearMode);
    // A copy, so that Insert and Clear here do not touch the finder's own list.
    movementList = findPaths->closedList.Copy();
    // SetOut drops the first point. Without the extra one it would drop the free tile beside the
    // wall, and the leader would head straight for the second.
    if (start != own && !movementList.IsEmpty()) movementList.Insert(0, own);              // that tile is where the walk begins
    walkCounter = -1;
    newDestinationInitiated = true;
}

// The way was found from the leader's tile on; it is walked from the end of the list.
bool PlayerController::SetOut() {
    if (movementList.Count() <= 1) return false;
    // From A, B, C, where A is the leader's tile, come C, B with walkCounter 1 and pos at B. A
    // list of one point holds no step and is refused above, with pos unchanged.
    const List<Vec2> backwards(newList);
    for (int i = movementList.Count() - 1; i >= 1; --i) backwards.Add(movementList[i]);
    movementList = backwards;
    walkCounter = movementList.Count() - 1;
    anim->SetFloat("MoveX", 1);
    pos = {movementList[walkCounter], -1};
    return true;
}

// ---- As others want it

void PlayerController::TimelineMove(Vec2 clickPoint) {
    Log::Line("Timeline Move");
    clickPointInt = HalfAway(clickPoint);
    clickPointX = int(clickPointInt.x);
    clickPointY = int(clickPointInt.y);
    if (!Physics::At(clickPointInt, ignoreMask)) {
        Log::Line("2");
        FindWay(false);
        // SetOut refuses a way of one point. The counter at 0 makes WalkOn take that point all the
        // same.
        if (!Scene().TakesClicks() && movementList.Count() == 1) walkCounter = 0;
        if (SetOut()) {
            Log::Line("3");
            CallPet();
            Log::Line("4");
        }
        CheckFlip(pos.x, object.Position().x, true);
        newDestinationInitiated = false;
    }
    currentlyMoving = true;
}

void PlayerController::StopPlayerMovement(bool cameraToo, bool snapCamera) {
    movementList.Clear();
    walkCounter = -1;
    movingInStraightLine = false;
    upClickDamper = 2;                              // the press that stopped it shall not send it off again
    // Without an animator pos keeps its old value; the list is already empty.
    if (!anim) return;
    const Vec3 here = object.Position();
    // With cameraToo the leader still glides to the middle of its tile; otherwise its goal is
    // where it stands, and it halts at once.
    pos = cameraToo ? Vec3(HalfEven(here.x), HalfEven(here.y), -1) : here;
    if (cameraToo && snapCamera) mainCamera->object.SetPosition({here.x + 0.5f, here.y + 0.25f, mainCamera->object.Position().z});
}

// ---- One frame on the way

void PlayerController::WalkOn() {
    // The step comes first, because the camera, the distance to the goal, the trail and the test
    // for arrival all use the new position.
    Move();
    camController->UpdateCameraPos();
    if (!Camps()) MoveTorchlight();
    distToTarget = Distance(Vec2(object.Position()), Vec2(pos));
    LookAtCorner();
    posVec2 = object.Position();
    if (currentlyMoving) {
        LookAround();
        FeelGround();
    }
    CountTheWay();
    LeaveTrail();
    const bool isThere = SamePlace(object.Position(), pos);
    // With cornerFree a point counts as reached from within distanceVariance, so the leader turns
    // toward the next one early.
    if (!isThere && !(cornerFree && distToTarget < distanceVariance)) return;
    // Must run before currentlyMoving is cleared, for CompressTrail does nothing while the leader
    // rests. That also keeps the trail from shrinking in every frame at rest.
    CompressTrail();
    currentlyMoving = false;
    // Rest sets walkCounter to -2, so it runs once for each arrival. A corner cut early does not
    // count as the end of the walk.
    if (isThere && walkCounter == -1 && !anim->GetBool("Working")) Rest();
    if (walkCounter >= 0 && !movementList.IsEmpty()) TakeNextPoint();
    else movingInStraightLine = false;
}

void PlayerController::Move() {
    const Vec3 next = MoveTowards(object.Position(), pos, Time::frame * moveSpeed);
    const bool isByHand = fixedJoystick->joyStickInUse || keyboardMovement;            // a way that was found avoids the walls by itself
    // A step by hand that would end in a wall is dropped whole, and the leader waits for a new
    // plan.
    if (!isByHand || !Physics::At(next, joyMask)) object.SetPosition(next);
    for (const Handle<EntityController>& member : partyController->allCharacterControllers) member->followSpeed = moveSpeed;
}

void PlayerController::MoveTorchlight() {
    if (!shadowingLight) return;
    const Vec3 here = shadowingLight->LocalPosition();
    // Once the torch is out the light glides to the middle. While it burns, the light heads for
    // lightPos until x matches; at 2 units a second a change from -0.3 to 0.3 takes 0.3 seconds.
    const Vec3 goal = !toggleLight->torchStatus ? Vec3(0, 0, lightPos.z) : here.x != lightPos.x ? lightPos : here;
    shadowingLight->SetLocalPosition(MoveTowards(here, goal, 2 * Time::frame));
}

void PlayerController::LookAtCorner() {
    // walkCounter - 1 is the point after the present one, so at least 1 is needed.
    if (walkCounter < 1 || movementList.IsEmpty()) return;
    const Vec2 here = object.Position(), next = movementList[walkCounter - 1];
    // The line starts half a unit toward the side of the next point and near the feet, so a wall
    // that would catch the body there is found.
    playerTestLoc = {here.x + (next.x < here.x ? -0.5f : 0.5f), here.y - 0.45f};
    tileTestLoc = {next.x, next.y - 0.45f};
    TestForCorners(playerTestLoc, tileTestLoc);
}

bool PlayerController::TestForCorners(Vec2 testVec1, Vec2 testVec2) {
    // 0 forbids cutting the corner, as no distance is below it. cornerFree is returned unchanged
    // and has to be set as well.
    distanceVariance = Physics::IsBlocked(testVec1, testVec2, ignoreMask) ? 0 : 0.7f;
    return cornerFree;
}

void PlayerController::Rest() {
    anim->SetFloat("MoveX", 0);
    anim->SetFloat("MoveY", 0);
    walkCounter = -2;
    FeelGround();
    LookAround();
    ActivateConstantIdling();
}

void PlayerController::TakeNextPoint() {
    anim->SetBool("Constantly_Idling", false);
    anim->SetFloat("MoveX", 1);
    walkPosition = {movementList[walkCounter], 0};
    // Has to come before pos changes: the old goal is compared with the new one to find the side
    // to face.
    CheckFlip(walkPosition.x, pos.x, true);
    pos = {walkPosition.x, walkPosition.y, -1};
    --walkCounter;
    currentlyMoving = true;
}

void PlayerController::FeelGround() { myEntityController->FeelGround(object.Position() - Vec3(0, 0.4f)); }

// ---- Looks

void PlayerController::CheckFlip(float pos1x, float pos2x, bool roundPos) {
    if (roundPos) {
        // Small shifts inside one tile do not turn the leader: 2.9 and 3.2 both round to 3. With
        // equal values, as on the way up or down, it keeps its side.
        pos1x = HalfEven(pos1x);
        pos2x = HalfEven(pos2x);
    }
    if (pos1x != pos2x) {
        const bool isLeft = pos1x < pos2x;
        mySpriteRenderer->flipX = isLeft;
        if (myShadowSpriteRenderer) myShadowSpriteRenderer->flipX = isLeft;
        if (mySpriteMask) {
            const Vec3 size = mySpriteMask->object.LocalScale();
            // The mask is mirrored by a negative x scale, so it matches the flipped sprite.
            mySpriteMask->object.SetLocalScale({isLeft ? -1.f : 1.f, size.y, size.z});
        }
        if (torchImage) torchImage->SetPosition({object.Position().x + (isLeft ? -0.3f : 0.3f), object.Position().y + 0.3f, 0});
    }
    // Read on every call, even without a turn, because MoveTorchlight steers by it.
    if (torchImage) lightPos.x = torchImage->LocalPosition().x;
}

void PlayerController::ActivateConstantIdling() {
    const List<Handle<EntityController>>& members = partyController->allCharacterControllers;
    // The first member decides whether the leader idles visibly, and an empty party means no.
    const bool idles = !members.IsEmpty() && members[0]->alwaysIdling == 1;
    anim->SetBool("Constantly_Idling", idles);
    if (idles) anim->SetEnabled(true);
}

// ---- The pet

void PlayerController::CallPet() {
    if (!gameVariables->myVariables->hasPet || !petController) return;
    petController->SetEnabled(true);
    petController->FollowPlayerX();
}

void PlayerController::PetSetup() {
    petController = gameVariables->petIdentifier->Get<EntityController>();
    gameVariables->myVariables->hasPet = true;
}

void PlayerController::RemovePet() {
    petController = {};
    VariableBase& progress = *gameVariables->myVariables;
    // hasPet and petController change together, here and in PetSetup; CallPet needs both.
    // CheckForFleeing spares the creature named petName, so clearing the name ends that too.
    progress.hasPet = false;
    progress.petName.clear();
}

// It may be in another place: its kind is the first part of its name.
void PlayerController::LeavePet() {
    const std::string pet = gameVariables->myVariables->petName;
    // "Wolf/2" would load the template "Wolf"; a name without a slash is used whole. If the
    // template is not found the message is left out, but the pet is still removed.
    if (const Handle<Object> kind = Content::Template("Prefabs/Monsters/" + pet.substr(0, pet.find('/')))) {
        const std::string name = LocalizationHelper::GetEntityNames(kind->Get<EntityStats>()->displayName, "EntityNames_Main");
        PopUp{.text = LocalizationHelper::GetPopUpMessage("LeavingPet", "Leaving {0}", {name}), .over = object, .size = 2, .scale = 0.75f,
            .color = {1, 0, 0, 1}, .kind = PopUp::News}.Show();
    }
    // Last, since it clears the name that the message is made from.
    RemovePet();
}
