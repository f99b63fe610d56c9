#pragma once
#include "platform/Component.h"

// The music of a scene, faded from one piece into the next.
class MusicController : public Component {
    DESCRIBED(MusicController)
};
