#pragma once
#include "exploration/PlayerFog.h"

// What the leader leaves behind: a trail for the others, and its way counted.
class PlayerTrail : public PlayerFog {
    DESCRIBED(PlayerTrail, PlayerFog)
protected:
    void CountTheWay();
    void LeaveTrail();
    void CompressTrail();                           // at each arrival the others close up a little
};
