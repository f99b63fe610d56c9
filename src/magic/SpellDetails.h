#pragma once
#include "platform/Component.h"

// Magic outside battle.
class SpellDetails : public Component {
    DESCRIBED(SpellDetails)
};
