#pragma once
#include "platform/Component.h"

// The battle: who fights, and whose turn it is.
class CombatCycler : public Component {
    DESCRIBED(CombatCycler)
};
