#pragma once
#include "platform/Component.h"

// Lets time pass while the party rests.
class TimeController : public Component {
    DESCRIBED(TimeController)
    FIELD(bool, timeAdvancing);

    void StopAdvance();                             // ends the rest, with what it has brought so far
};
