#pragma once
#include "platform/Component.h"

// Keys to type with a pad.
class OnScreenKeyboard : public Component {
    DESCRIBED(OnScreenKeyboard)
};
