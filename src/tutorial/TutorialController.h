#pragma once
#include "platform/Component.h"

// One tutorial of a scene.
class TutorialController : public Component {
    DESCRIBED(TutorialController)
};
