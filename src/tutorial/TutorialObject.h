#pragma once
#include "platform/Component.h"

// One step of a tutorial.
class TutorialObject : public Component {
    DESCRIBED(TutorialObject)
};
