#pragma once
#include "platform/Component.h"

// Who takes part in the next battle.
class GenerateMonsterRoster : public Component {
    DESCRIBED(GenerateMonsterRoster)
};
