/*
 * Sets the party's goal on the map, finds the way there and marks it with dots. A press arms the
 * marker; PlaceMarker then takes the old goal away, puts down a copy of the marker, has the
 * leader's path finder search a way and drops dots along movementList. RemoveGoal undoes this and
 * also serves when no way is found, so a goal that stays has a path. Closing the map and setting
 * off is left to the routine CloseAtEnd.
 */
#include "core/FindPathing.h"
#include "core/GameVariables.h"
#include "core/ScreenHelpers.h"
#include "core/Services.h"
#include "exploration/PlayerController.h"
#include "platform/Graphic.h"
#include "platform/Input.h"
#include "platform/Log.h"
#include "platform/Widgets.h"
#include "presentation/SoundController.h"
#include "ui/MapController.h"
#include "ui/UIState.h"
#include "world/EntityController.h"
#include "world/SceneController.h"
#include "world/WaypointChecker.h"

static void Hear(const Ref<Clip>& sound) { Sounds().Play(sound); }

Vec2 MapController::PointedAt() const { return GF::GetScreenPosMap(Pointer()); }

// ---- Arming

void MapController::Arm(bool isArmed) {
    placeMarker = isArmed;
    if (const Handle<Image> look = waypointButton ? waypointButton->Get<Image>() : nullptr) look->sprite = isArmed ? downMarker : upMarker;
}

void MapController::PrepareToDropMarker() {
    if (Input::IsHeld(KeyCode::Mouse1)) return;
    // The sound goes by the state before the press, so it comes before Arm.
    Hear(placeMarker ? disarms : arms);
    Arm(!placeMarker);
}

// ---- The goal

void MapController::RemoveGoal() {
    if (wayPoint) wayPoint->Destroy();
    wayPoint = {};
    for (const Handle<Object>& dot : trails) if (dot) dot->Destroy();
    trails.Clear();
    wayPointList.Clear();
    Show(waypointIndicator, false);
    if (walkerButton) walkerButton->interactable = false;
}

void MapController::CancelMaker() {
    // Asked before RemoveGoal, which empties wayPoint: without a goal nothing is heard.
    if (wayPoint) Hear(removes);
    Arm(false);
    RemoveGoal();
    Leader().upClickDamper = 2;
}

// On fog, the goal before stays.
void MapController::PlaceMarker() {
    const Vec2 place = PointedAt();
    if (Physics::At(place, Variables().fogMask)) {
        Log::Line("Waypoint hit fog");
        return GF::XMarkTarget(place);
    }
    RemoveGoal();
    Arm(false);
    // FindPathToWaypoint reads the goal from this copy's position, so the copy must exist before
    // the search. It is switched on only once a way is found.
    wayPoint = wayPointMarker->Copy(Vec3(place), Scene().object);
    if (!FindPathToWaypoint()) {
        RemoveGoal();
        return GF::XMarkTarget(place);
    }
    wayPoint->SetActive(true);
    walkerButton->interactable = !Camps();
    Show(waypointIndicator, true);
    DropTrail();
    Hear(sets);
}

// To something that stands in the way, it leads as near as one can get; the goal is moved there.
bool MapController::FindPathToWaypoint() {
    const PlayerController& leader = Leader();
    const Vec2 goal = HalfEven(Vec2(wayPoint->Position()));
    const bool isNear = bool(Physics::At(goal, Layers::Named({"Obstructions", "Ceiling", "Gates", "MinorObstructions", "HeroBlocker"})));
    leader.findPaths->FindPath(false, leader.myEntityController->entityStats, leader.FreeTile(), goal, {}, {}, isNear);
    movementList.Clear();
    const List<Vec2>& way = leader.findPaths->closedList;
    // Copied backwards and without entry 0, the end at the leader: of tiles 0 to 3, movementList
    // gets 3, 2, 1.
    for (int i = way.Count() - 1; i > 0; --i) movementList.Add(way[i]);
    if (way.IsEmpty()) return false;
    wayPoint->SetPosition(Vec3(way[way.Count() - 1]));
    return true;
}

void MapController::DropTrail() {
    wayPointList.Clear();
    for (int i = 0; i < movementList.Count(); ++i) {
        const Handle<WaypointChecker> dot = GF::DropTrail(movementList[i], {1, 235 / 255.f, 4 / 255.f, 1}, 999, 2, true);
        dot->map = true;
        dot->myIndex = i + 1;
        wayPointList.Add(dot);
    }
    const Handle<WaypointChecker> goal = wayPoint->Get<WaypointChecker>();
    // The goal has index 0 yet stands last in the list: with three dots the indices run 1, 2, 3,
    // 0.
    goal->myIndex = 0;
    wayPointList.Add(goal);
}

// ---- On the way

void MapController::WalkToWaypoint() {
    if (wayPoint) Shown().Run(CloseAtEnd(true));
}

void MapController::PlacemMarkerAndGo() {
    if (Camps()) return;
    Log::Line("double click");
    PlaceMarker();
    WalkToWaypoint();
}
