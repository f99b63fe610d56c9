#pragma once
#include "platform/Component.h"

// Moves over the map, near and far.
class MapController : public Component {
    DESCRIBED(MapController)
    FIELD(bool, inMap);                             // it is open
    FIELD(Handle<Object>, waypointIndicator);       // shown while there is a goal on the map
    NEEDED(Handle<class WaypointChecker>, dropTrail);               // to be copied for every dot of the way on the map
    FIELD(Handle<class WaypointChecker>, dropTrack);                // and of tracks on the ground
    FIELD(List<Handle<Object>>, trails, newList);
    FIELD(List<Handle<Object>>, tracks, newList);
    FIELD(List<Handle<class WaypointChecker>>, trackingList, newList);      // the same tracks
    FIELD(List<Handle<class WaypointChecker>>, wayPointList, newList);      // the goal and the dots on the way there

    void CancelMaker();                             // gives up the goal
};
