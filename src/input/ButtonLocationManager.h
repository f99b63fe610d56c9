#pragma once
#include "platform/Component.h"

// Where buttons and sticks lie on each kind of screen.
class ButtonLocationManager : public Component {
    DESCRIBED(ButtonLocationManager)
    FIELD(bool, useDynamicThumbstick);              // the stick appears where the player presses
};
