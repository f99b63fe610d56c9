#pragma once
#include "platform/Component.h"

// A dot on the way to the map's goal, or a track on the ground. It fades when the leader comes near.
class WaypointChecker : public Component {
    DESCRIBED(WaypointChecker)
    FIELD(Handle<class FadeToNothing>, ftn);
};
