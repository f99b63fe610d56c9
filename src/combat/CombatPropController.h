#pragma once
#include "platform/Component.h"

// A thing of the arena that a battle may place, move or break.
class CombatPropController : public Component {
    DESCRIBED(CombatPropController)
};
