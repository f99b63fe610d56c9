#pragma once
#include "platform/Component.h"

// The panel on which tutorials speak.
class TutorialManager : public Component {
    DESCRIBED(TutorialManager)
};
