#pragma once
#include "platform/Component.h"

// Lets the whole screen fade to a colour and back.
class ScreenFade : public Component {
    DESCRIBED(ScreenFade)
};
