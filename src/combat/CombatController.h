#pragma once
#include "platform/Component.h"

// One combatant on the battle grid.
class CombatController : public Component {
    DESCRIBED(CombatController)
};
