#pragma once
#include "platform/Component.h"

// The state that the whole game shares and that belongs to nobody else.
class GameVariables : public Component {
    DESCRIBED(GameVariables)
};
