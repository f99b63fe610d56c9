/*
 * Lets a dot or track test about every 0.1 seconds, while in view, whether the player is within
 * 1.5 units. The reached one fades and takes along those with a higher index, which lie farther
 * from the goal.
 */
#include "world/WaypointChecker.h"
#include "core/Tracker.h"
#include "platform/Time.h"
#include "presentation/FadeToNothing.h"
#include "ui/MapController.h"

DESCRIBE(WaypointChecker, CheckOtherWayPoints);

void WaypointChecker::Fade() {
    activated = true;
    if (!ftn) return;
    ftn->fadeSpeed = 1;
    ftn->SetEnabled(true);
}

void WaypointChecker::Update() {
    if (!canCheck || activated) return;
    checkTimer -= Time::frame;
    if (checkTimer > 0) return;
    checkTimer = checkInterval;
    if (Distance(Vec2(Tracker::ST->player->Position()), Vec2(object.Position())) > 1.5f) return;
    Fade();
    MapController& shown = *Tracker::ST->mapController;
    if (leadPoint && map) shown.CancelMaker();
    CheckOtherWayPoints();
    // Only higher places shift down, so dots nearer the goal keep theirs.
    if (map && myIndex < shown.wayPointList.Count()) shown.wayPointList.RemoveAt(myIndex);
}

void WaypointChecker::CheckOtherWayPoints() {
    for (const Handle<WaypointChecker>& other : Tracker::ST->mapController->wayPointList) if (other && other->myIndex > myIndex) other->Fade();
}
