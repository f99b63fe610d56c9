#pragma once
#include "platform/Component.h"

// The leader of the party, walking at the player's will.
class PlayerController : public Component {
    DESCRIBED(PlayerController)
};
