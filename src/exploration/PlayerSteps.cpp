/*
 * Turns a push on keys or stick into one short step. The step's goal travels in numberToAdd:
 * JoyStickDirectionMove sets it straight ahead, SlideAlongWall replaces it where a wall blocks,
 * KeepFeetOffWalls corrects its height, and PlanStep hands it to SetOut as a tiny path. The leader
 * is not moved here, except by LeaveWall, which sets it free when it stands inside a wall.
 */
#include "exploration/PlayerController.h"
#include "core/GameVariables.h"
#include "core/Services.h"
#include "core/TileGeometry.h"
#include "exploration/PartyController.h"
#include "input/FixedJoystick.h"
#include "platform/Animator.h"
#include "platform/Log.h"
#include "world/EntityController.h"
#include "world/EntityState.h"
#include "world/SceneController.h"

// Each axis is cut by itself. With 0.56, the diagonal (0.71, 0.71) becomes (0.56, 0.56), but
// (0.95, 0.31) becomes (0.56, 0.31) and so points more steeply.
Vec2 PlayerController::Short(Vec2 way) const { return {Clamp(way.x, -tempNum, tempNum), Clamp(way.y, -tempNum, tempNum)}; }

static bool IsNearWhole(float x, float by) { return std::abs(std::abs(x) - HalfEven(std::abs(x))) < by; }

void PlayerController::JoyStickDirectionMove(Vec2 direction, bool overrideSpeed) {
    if (!Scene().TakesClicks()) return;
    changeAngle1 = direction.x < 0 ? 30 : -30;
    changeAngle2 = direction.x < 0 ? -60 : 60;
    const Vec2 here = object.Position();
    if (Physics::At(here, joyMask)) { LeaveWall(); return; }
    // The length has to be read before the direction is normalized below, for it carries how hard
    // the stick is pushed.
    if (!overrideSpeed) SetStepSpeed(Length(direction));
    anim->speed = moveSpeed / 3.5f;

    const float length = Length(direction);
    direction = length > 0.00001f ? direction / length : Vec2();
    const Vec2 step = Short(direction);
    clickPointX = int(HalfAway(here.x + direction.x));
    clickPointY = int(HalfAway(here.y + direction.y));
    clickPointFloat = numberToAdd = here + step;
    // The slide is tried when the straight line is blocked, and it changes both direction and
    // numberToAdd. If it fails too, no step is planned.
    if (!Physics::IsBlocked(here, clickPointFloat, joyMask) || SlideAlongWall(direction)) {
        KeepFeetOffWalls(Short(direction).y);
        if (!Physics::At(numberToAdd, joyMask)) {
            PlanStep(direction.y);
            // Uses the step as pushed, not the slide, so the leader faces where the player steers.
            CheckFlip(here.x + step.x, here.x, false);
        }
    }
    if (!SamePlace(pos, object.Position())) currentlyMoving = true;
    CallPet();
}

void PlayerController::ResetWalk() {
    pos = object.Position();
    movementList.Clear();
    walkCounter = -1;
}

void PlayerController::LeaveWall() {
    Log::Line("STUCK!");
    if (!movementList.IsEmpty() && !keyboardMovement && !fixedJoystick->joyStickInUse) return;             // it walks out by itself
    Log::Line("Aa");
    ResetWalk();
    const Vec3 here = object.Position();
    // Near spots are tried before far ones. An offset of (0.1, 0) at factor 2 would put the leader
    // 0.2 aside and aim at 0.4, so it walks on away from the wall. If every spot is blocked it
    // stays.
    for (const float factor : {1.f, 2.f, 3.f, 6.f})
        for (const Vec2 offset : gameVariables->directionTest1) {
            const Vec3 way = offset * factor;
            if (Physics::At(here + way, joyMask)) continue;
            object.SetPosition(here + way);
            pos = here + way + way;
            return;
        }
}

void PlayerController::SetStepSpeed(float push) {
    const bool sneaks = myEntityController->entityState->sneaking;
    // A push of 40 gives 2 units a second. Two keys give far more than 100 x 0.05 = 5 needs, so
    // the cap of 3.5, or 1.75 sneaking, applies.
    baseSpeed = std::min(push * 0.05f, sneaks ? 1.75f : 3.5f);
    moveSpeed = WalkingSpeed(sneaks ? 0.1f : 0.5f);
    for (const Handle<EntityController>& member : partyController->allCharacterControllers) member->followSpeed = moveSpeed;
}

// 30 degrees to one side, or else 60 to the other.
bool PlayerController::SlideAlongWall(Vec2& direction) {
    if (movementList.Count() <= 1 && !movingInStraightLine) ResetWalk();
    const Vec2 here = object.Position(), straight = direction;
    std::optional<Physics::Hit> wall;
    const auto look = [&] {
        // Slides aim at whole coordinates: from (2.2, 3.3) a direction of (0.56, -0.5) leads to
        // (2.76, 2.8), rounded to (3, 3). Afterwards wall is set exactly if that line is blocked.
        numberToAdd = HalfAway(here + direction);
        clickPointX = int(numberToAdd.x);
        clickPointY = int(numberToAdd.y);
        wall.reset();
        if (const auto hit = Physics::Line(here, numberToAdd, joyMask)) wall.emplace(*hit);
    };
    direction = Short(GF::rotate(straight, changeAngle1));
    look();
    if (wall) {
        // Kept now, because the next look replaces the hit.
        const bool isBelow = wall->point.y < here.y - 0.5f;
        direction = Short(GF::rotate(straight, changeAngle2));
        look();
        if (isBelow && Physics::IsBlocked(here - Vec2{0, 0.5f}, here - Vec2{0, 0.55f}, joyMask)) numberToAdd.y = here.y;
    }
    // Across a corner it still goes along one side of it.
    for (const Vec2 side : {Vec2{straight.x, 0}, Vec2{0, straight.y}}) {
        if (!wall || std::min(std::abs(straight.x), std::abs(straight.y)) < 0.1f) break;
        direction = Short(side);
        look();
    }
    if (direction.y > 0 && IsNearWhole(here.y, 0.05f)) {
        look();
        pos.y = HalfEven(pos.y);
    }
    // Who walks straight at a door or a wall stands before it. Past a corner, a step aside leads on.
    const Vec2 way = numberToAdd - here;
    const bool isStraight = std::min(std::abs(straight.x), std::abs(straight.y)) < 0.1f;
    // The product is how far the slide leads along the push. Pushing straight up, a way of (1,
    // 0.2) gains 0.2 and is refused, while (1, 0.4) is taken.
    return !wall && (!isStraight || way.x * straight.x + way.y * straight.y >= 0.3f);
}

// Half a tile away from those above and below.
void PlayerController::KeepFeetOffWalls(float up) {
    if (up == 0) return;
    const Vec2 here = object.Position();
    const float side = up < 0 ? -1 : 1;
    clickPointFloat = here + Vec2{0, side * 0.55f};
    // Probes the thin strip from 0.5 to 0.55 beyond the centre. With a wall there, a step down
    // ends on the nearest whole y and a step up gains no height.
    if (Physics::IsBlocked(here + Vec2{0, side * 0.5f}, clickPointFloat, joyMask)) numberToAdd.y = up < 0 ? HalfEven(here.y) : here.y;
}

void PlayerController::PlanStep(float up) {
    const Vec2 here = object.Position();
    if (IsNearWhole(numberToAdd.x, 0.01f)) numberToAdd.x = HalfEven(numberToAdd.x);
    // From y 3.02 a step up of 0.56 would end at 3.58; it is drawn to 4, so the leader keeps to
    // the rows.
    if (IsNearWhole(numberToAdd.y, 0.01f) || (up > 0 && IsNearWhole(here.y, 0.05f))) numberToAdd.y = HalfEven(numberToAdd.y);
    ForgetActions();                                    // it goes elsewhere now
    // Twice, because SetOut drops the first point as the place where the walk begins and refuses a
    // list of one.
    movementList = List<Vec2>{numberToAdd, numberToAdd};
    walkCounter = -1;
    if (numberToAdd != here) SetOut();
}
