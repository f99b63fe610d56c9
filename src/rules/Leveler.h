#pragma once
#include "platform/Component.h"

// Experience and levels, and the checks of skills and abilities.
class Leveler : public Component {
    DESCRIBED(Leveler)
};
