#pragma once
#include "platform/Component.h"

// A trap.
class TrapController : public Component {
    DESCRIBED(TrapController)
    FIELD(bool, usingProxy);
    FIELD(Handle<class BoxCollider>, thisCollider);         // its area
    FIELD(int, difficulty);
    FIELD(int, dmgMin);                                     // of the effect that it leaves, in each turn
    FIELD(int, dmgMax);
    FIELD(bool, disabled);

    void RandomizeTrap();                                   // for a chest that the party carries
};
