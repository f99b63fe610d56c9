#pragma once
#include "platform/Component.h"

// Where buttons and sticks lie on each kind of screen.
class ButtonLocationManager : public Component {
    DESCRIBED(ButtonLocationManager)
};
