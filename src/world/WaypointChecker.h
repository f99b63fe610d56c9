#pragma once
#include "platform/Component.h"

// A dot on the way to the map's goal, or a track on the ground. It fades when the leader comes near, and with it all that lie
// behind.
class WaypointChecker : public Component {
    DESCRIBED(WaypointChecker)
    FIELD(bool, canCheck);                          // in view
    FIELD(bool, activated);                         // reached or passed
    NEEDED(Handle<class FadeToNothing>, ftn);
    FIELD(float, checkInterval, 0.1f);
    FIELD(float, checkTimer, 0.05f);
    FIELD(bool, leadPoint);                         // the goal itself
    FIELD(int, myIndex);                            // from the goal, at 0, back to where the way began
    FIELD(bool, map);
    FIELD(bool, trail);

    void Update() override;
    void BecameVisible() override { canCheck = true; }
    void BecameInvisible() override { canCheck = false; }
    void CheckOtherWayPoints();

private:
    void Fade();
};
