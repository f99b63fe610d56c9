#pragma once
#include "platform/Component.h"

// Effects and music.
class SoundController : public Component {
    DESCRIBED(SoundController)
};
