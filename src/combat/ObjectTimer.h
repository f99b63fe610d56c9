#pragma once
#include "platform/Component.h"

// Lives for a number of turns.
class ObjectTimer : public Component {
    DESCRIBED(ObjectTimer)
    void CycleDown();                               // somebody's turn begins
};
