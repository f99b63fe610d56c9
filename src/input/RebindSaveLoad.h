#pragma once
#include "platform/Component.h"

// Remembers the player's own pad buttons.
class RebindSaveLoad : public Component {
    DESCRIBED(RebindSaveLoad)
};
