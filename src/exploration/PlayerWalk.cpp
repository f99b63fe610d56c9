#include "exploration/PlayerWalk.h"
#include "core/FindPathing.h"
#include "core/GameVariables.h"
#include "core/ScreenHelpers.h"
#include "core/Tracker.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "exploration/PlayerController.h"
#include "input/FixedJoystick.h"
#include "magic/SpellDetails.h"
#include "platform/Animator.h"
#include "platform/Camera.h"
#include "platform/Input.h"
#include "platform/Log.h"
#include "platform/SpriteRenderer.h"
#include "platform/Time.h"
#include "presentation/CameraController.h"
#include "presentation/ToggleLight.h"
#include "rules/EntityStats.h"
#include "ui/UIController.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

DESCRIBE(PlayerWalk, ActivateConstantIdling, PetSetup, RemovePet, ResetLongstride);

static Vec2 Away(Vec2 p) { return {HalfAway(p.x), HalfAway(p.y)}; }
static float Bonus(float speed, float most) { return Clamp((speed - 10) / 10, 0.f, most); }
static float LeaderSPD() {
    const List<Handle<EntityStats>>& stats = Tracker::ST->partyController->allCharacterStats;
    return stats.IsEmpty() ? 10 : stats[0]->totalSPD;
}

bool PlayerWalk::IsClickingOff() const { const SceneController& scene = **SceneController::sceneController; return scene.disableAllClicking || scene.clickingDeactivated; }

void PlayerWalk::ForgetActions() {
    moveToTalk = moveToOpenDoor = moveToExit = moveToStash = moveToTrap = moveToKiosk = false;
    moveToTalker = {}; moveToThisDoor = {}; moveToThisExit = {}; moveToThisStash = {}; moveToThisTrap = {}; moveToThisKiosk = {};
}

// ---- Speed

void PlayerWalk::FindSpeed() {
    if (IsClickingOff()) moveSpeed = baseSpeed - slowDown;
    else moveSpeed = Clamp(baseSpeed, 0.5f, 3.f) - slowDown + Tracker::ST->spellDetails->longstrideSpeed + Bonus(LeaderSPD(), myEntityController->entityState->sneaking ? 1 : 1.5f);
}

void PlayerWalk::ResetLongstride() {
    SpellDetails& spells = *Tracker::ST->spellDetails;
    if (spells.longstrideTimer >= 1) return;
    spells.longstrideTimer = 1;
    spells.longstrideSpeed = 0;
    spells.ResetBasicOutlines();
    for (const Handle<EntityController>& member : Tracker::ST->partyController->allCharacterControllers) member->interruptFade = false;
    myEntityController->interruptFade = false;
}

// ---- Ways

void PlayerWalk::FindPath(Vec2 goal, bool nearMode) {
    findPaths->FindPath(false, myEntityController->entityStats, HalfEven(Vec2(object.Position())), goal, {}, {}, nearMode);
    movementList = findPaths->closedList.Copy();
    walkCounter = -1;
    newDestinationInitiated = true;
}

bool PlayerWalk::SetOut() {
    if (movementList.Count() <= 1) return false;
    const List<Vec2> backwards(newList);
    for (int i = movementList.Count() - 1; i >= 1; --i) backwards.Add(movementList[i]);
    movementList = backwards;
    walkCounter = movementList.Count() - 1;
    anim->SetFloat("MoveX", 1);
    pos = {movementList[walkCounter], -1};
    return true;
}

void PlayerWalk::LookAround() { Run(static_cast<PlayerController&>(*this).DetectFog(3, 0, 0.05f, {9999, 9999, 9999})); }

void PlayerWalk::GoToLocation(bool nonClickSystem) {
    if (Tracker::ST->uiController->isDragging) return;
    currentlyMoving = true;
    clickDamper += 2;
    CallPet();
    if (Time::scale == 0) return;
    if (!nonClickSystem) clickPointFloat = GF::SafeScreenToWorldPoint(*mainCamera, Input::Pointer());
    clickPointInt = Away(clickPointFloat);
    clickPointX = int(clickPointInt.x);
    clickPointY = int(clickPointInt.y);
    if (!movementList.IsEmpty() && movementList[0] == clickPointInt) return;

    movingInStraightLine = false;
    const Vec2 here = object.Position();
    if (!WalksToAct() && Physics::At(clickPointInt, ignoreMask)) return;
    if (!Physics::IsBlocked(here, clickPointInt, ignoreMask) && !Physics::At(clickPointFloat, ignoreMask)) {
        for (const Vec2 side : {Vec2{0.5f, 0}, Vec2{-0.5f, 0}, Vec2{0, 0.5f}, Vec2{0, -0.5f}})
            if (Physics::IsBlocked(clickPointFloat, clickPointFloat + side, ignoreMask)) { clickPointFloat = clickPointInt; break; }
        MoveInStraightLine();
        return;
    }
    FindPath(clickPointInt, WalksToAct());
    if (SetOut()) {
        anim->SetBool("Constantly_Idling", false);
        LookAround();
    }
    CheckFlip(pos.x, here.x, true);
    newDestinationInitiated = false;
}

// To somebody or something it goes only so near that the two can deal with each other.
void PlayerWalk::MoveInStraightLine() {
    anim->SetBool("Constantly_Idling", false);
    const Vec2 here = object.Position(), way = clickPointFloat - here;
    const float length = Length(way);
    const Vec2 goal = !WalksToAct() ? clickPointFloat : length > 1 ? here + way * ((length - 1) / length) : here;
    movingInStraightLine = true;
    movementList = List<Vec2>{goal};
    walkCounter = 0;
    pos = {goal, -1};
    anim->SetFloat("MoveX", 1);
    CheckFlip(pos.x, here.x, false);
}

void PlayerWalk::StopPlayerMovement(bool cameraToo, bool snapCamera) {
    movementList.Clear();
    walkCounter = -1;
    movingInStraightLine = false;
    const Vec3 here = object.Position();
    if (anim) {
        pos = here;
        if (cameraToo) {
            pos = {HalfEven(here.x), HalfEven(here.y), -1};
            if (snapCamera && mainCamera) mainCamera->object.SetPosition({here.x + 0.5f, here.y + 0.25f, mainCamera->object.Position().z});
        }
    }
    upClickDamper = 2;
}

void PlayerWalk::TimelineMove(Vec2 clickPoint) {
    Log::Line("Timeline Move");
    const Vec2 tile = Away(clickPoint), here = object.Position();
    clickPointX = int(tile.x);
    clickPointY = int(tile.y);
    if (!Physics::At(tile, ignoreMask)) {
        Log::Line("2");
        FindPath(tile, false);
        if (IsClickingOff() && movementList.Count() == 1) walkCounter = 0;
        if (SetOut()) {
            Log::Line("3");
            CallPet();
        }
        CheckFlip(pos.x, here.x, true);
    }
    currentlyMoving = true;
}

// ---- One frame on the way

void PlayerWalk::Move() {
    const Vec3 here = object.Position(), next = MoveTowards(here, pos, Time::frame * moveSpeed);
    EntityLooks::ShowWay(*anim, next - here);
    if (!fixedJoystick->joyStickInUse || !Physics::At(next, joyMask)) object.SetPosition(next);
    for (const Handle<EntityController>& member : Tracker::ST->partyController->allCharacterControllers) member->followSpeed = moveSpeed;
    if (camController) camController->UpdateCameraPos();
    const ToggleLight& torch = *Tracker::ST->toggleLight;
    if (torch.camping || !shadowingLight) return;
    const Vec3 light = shadowingLight->LocalPosition();
    if (torch.torchStatus && light.x != lightPos.x) shadowingLight->SetLocalPosition(MoveTowards(light, lightPos, 2 * Time::frame));
    else if (!torch.torchStatus) shadowingLight->SetLocalPosition(MoveTowards(light, {0, 0, lightPos.z}, 2 * Time::frame));
}

void PlayerWalk::TakePathPoints() {
    const bool arrived = SamePlace(object.Position(), pos) || (cornerFree && distToTarget < distanceVariance);
    if (!arrived) return;
    static_cast<PlayerController&>(*this).CompressTrail();
    currentlyMoving = false;
    if (walkCounter == -1 && SamePlace(object.Position(), pos) && !anim->GetBool("Working")) {
        anim->SetFloat("MoveX", 0);
        anim->SetFloat("MoveY", 0);
        walkCounter = -2;
        myEntityController->CheckTileType(object.Position() - Vec3(0, 0.4f));
        LookAround();
        ActivateConstantIdling();
    }
    if (walkCounter >= 0 && !movementList.IsEmpty()) {
        anim->SetBool("Constantly_Idling", false);
        walkPosition = {movementList[walkCounter], 0};
        CheckFlip(walkPosition.x, pos.x, true);
        pos = {walkPosition.x, walkPosition.y, -1};
        --walkCounter;
        anim->SetFloat("MoveX", 1);
        currentlyMoving = true;
    } else movingInStraightLine = false;
}

bool PlayerWalk::TestForCorners(Vec2 testVec1, Vec2 testVec2) {
    distanceVariance = Physics::IsBlocked(testVec1, testVec2, ignoreMask) ? 0 : 0.7f;
    return cornerFree;
}

// ---- By keys and stick: one short step, planned anew in every frame

static Vec2 Turned(Vec2 v, float degrees) {
    const float angle = degrees * 3.14159265f / 180, c = std::cos(angle), s = std::sin(angle);
    return {v.x * c - v.y * s, v.x * s + v.y * c};
}

void PlayerWalk::ResetWalk() {
    pos = object.Position();
    movementList.Clear();
    walkCounter = -1;
}

void PlayerWalk::LeaveWall() {
    Log::Line("STUCK!");
    if (!movementList.IsEmpty()) return;
    Log::Line("Aa");
    ResetWalk();
    const Vec3 here = object.Position();
    for (const float factor : {1.f, 2.f, 3.f, 6.f})
        for (const Vec2 offset : Tracker::ST->gameVariables->directionTest1) {
            const Vec3 place = here + Vec3(offset * factor);
            if (Physics::At(place, joyMask)) continue;
            object.SetPosition(place);
            pos = place + Vec3(offset * factor);
            return;
        }
}

static bool IsNearWhole(float x, float by) { return std::abs(std::abs(x) - HalfEven(std::abs(x))) < by; }

// The wall is in the way: 30 degrees to one side, or else 60 to the other. None if that does not help either.
std::optional<Vec2> PlayerWalk::SlideAlongWall(Vec2& direction) {
    const Vec2 here = object.Position();
    if (movementList.Count() <= 1 && !movingInStraightLine) ResetWalk();
    const auto turn = [&](float degrees) {
        const Vec2 turned = Turned(direction, degrees);
        return Vec2{Clamp(turned.x, -tempNum, tempNum), Clamp(turned.y, -tempNum, tempNum)};
    };
    Vec2 turned = turn(changeAngle1), tile = Away(here + turned);
    std::optional<Vec2> wall;
    const auto test = [&] { const auto hit = Physics::Line(here, tile, joyMask); wall = hit ? std::optional(hit->point) : std::nullopt; };
    test();
    if (wall) {
        turned = turn(changeAngle2);
        tile = Away(here + turned);
        if (wall->y < here.y - 0.5f && Physics::IsBlocked(here - Vec2{0, 0.5f}, here - Vec2{0, 0.55f}, joyMask)) tile.y = here.y;
        test();
    }
    if (turned.y > 0 && IsNearWhole(here.y, 0.05f)) {
        tile = Away(here + turned);
        test();
        pos.y = HalfEven(pos.y);
    }
    clickPointX = int(tile.x);
    clickPointY = int(tile.y);
    direction = turned;
    return wall ? std::nullopt : std::optional(tile);
}

void PlayerWalk::JoyStickDirectionMove(Vec2 direction, bool overrideSpeed) {
    if (IsClickingOff()) return;
    changeAngle1 = direction.x < 0 ? 30 : -30;
    changeAngle2 = -2 * changeAngle1;
    const Vec2 here = object.Position();
    if (Physics::At(here, joyMask)) { LeaveWall(); return; }

    if (!overrideSpeed) {
        const bool sneaks = myEntityController->entityState->sneaking;
        baseSpeed = std::min(Length(direction) * 0.05f, sneaks ? 1.75f : 3.5f);
        moveSpeed = Clamp(baseSpeed, sneaks ? 0.1f : 0.5f, 3.f) - slowDown + Tracker::ST->spellDetails->longstrideSpeed + Bonus(LeaderSPD(), sneaks ? 1 : 1.5f);
        for (const Handle<EntityController>& member : Tracker::ST->partyController->allCharacterControllers) member->followSpeed = moveSpeed;
    }
    anim->speed = moveSpeed / 3.5f;

    const float length = Length(direction);
    direction = length > 0.00001f ? direction / length : Vec2();
    clickPointX = int(HalfAway(here.x + direction.x));
    clickPointY = int(HalfAway(here.y + direction.y));
    const Vec2 step{Clamp(direction.x, -tempNum, tempNum), Clamp(direction.y, -tempNum, tempNum)};
    clickPointFloat = numberToAdd = here + step;
    bool isFree = !Physics::IsBlocked(here, clickPointFloat, joyMask);
    if (!isFree) {
        const std::optional<Vec2> aside = SlideAlongWall(direction);
        isFree = bool(aside);
        if (aside) numberToAdd = *aside;
    }

    if (isFree) {
        // Feet stay half a tile away from walls above and below.
        const float up = Clamp(direction.y, -tempNum, tempNum);
        if (up != 0) {
            const float side = up < 0 ? -1 : 1;
            clickPointFloat = here + Vec2{0, side * 0.55f};
            if (Physics::IsBlocked(here + Vec2{0, side * 0.5f}, clickPointFloat, joyMask)) numberToAdd.y = up < 0 ? HalfEven(here.y) : here.y;
        }
        if (Physics::At(numberToAdd, joyMask)) isFree = false;
    }
    if (isFree) {
        if (IsNearWhole(numberToAdd.x, 0.01f)) numberToAdd.x = HalfEven(numberToAdd.x);
        if (IsNearWhole(numberToAdd.y, 0.01f) || (direction.y > 0 && IsNearWhole(here.y, 0.05f))) numberToAdd.y = HalfEven(numberToAdd.y);
        movementList = List<Vec2>{numberToAdd, numberToAdd};
        walkCounter = -1;
        if (!(numberToAdd == here)) SetOut();
        CheckFlip(here.x + step.x, here.x, false);
    }
    currentlyMoving = !SamePlace(pos, object.Position());
    CallPet();
}

// ---- Looks

void PlayerWalk::CheckFlip(float pos1x, float pos2x, bool roundPos) {
    if (roundPos) { pos1x = HalfEven(pos1x); pos2x = HalfEven(pos2x); }
    if (pos1x != pos2x) {
        const bool isLeft = pos2x > pos1x;
        mySpriteRenderer->flipX = isLeft;
        if (myShadowSpriteRenderer) myShadowSpriteRenderer->flipX = isLeft;
        if (mySpriteMask) {
            const Vec3 size = mySpriteMask->object.LocalScale();
            mySpriteMask->object.SetLocalScale({isLeft ? -1.f : 1.f, size.y, size.z});
        }
        if (torchImage) torchImage->SetPosition({object.Position().x + (isLeft ? -0.3f : 0.3f), object.Position().y + 0.3f, 0});
    }
    if (torchImage) lightPos.x = torchImage->LocalPosition().x;
}

void PlayerWalk::ActivateConstantIdling() {
    const List<Handle<EntityController>>& members = Tracker::ST->partyController->allCharacterControllers;
    const bool idles = !members.IsEmpty() && members[0]->alwaysIdling == 1;
    anim->SetBool("Constantly_Idling", idles);
    if (idles) anim->SetEnabled(true);
}

// ---- The pet

void PlayerWalk::CallPet() {
    if (!Tracker::ST->gameVariables->myVariables->hasPet || !petController) return;
    petController->SetEnabled(true);
    petController->FollowPlayerX();
}

void PlayerWalk::PetSetup() {
    petController = Tracker::ST->gameVariables->petIdentifier->Get<EntityController>();
    Tracker::ST->gameVariables->myVariables->hasPet = true;
}

void PlayerWalk::RemovePet() {
    petController = {};
    VariableBase& progress = *Tracker::ST->gameVariables->myVariables;
    progress.hasPet = false;
    progress.petName.clear();
}
