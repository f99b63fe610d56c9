#pragma once
#include "platform/Component.h"

// Makes a button pulse until the player presses it.
class ButtonBlinker : public Component {
    DESCRIBED(ButtonBlinker)
};
