#pragma once
#include "platform/Component.h"

// One step of a tutorial.
class TutorialObject : public Component {
    DESCRIBED(TutorialObject)
    FIELD(bool, waitForCombatAction);
    FIELD(bool, dontAllowClickThrough);
    FIELD(bool, allowSkipOnly);                     // nothing but this, as the next
    FIELD(bool, allowDelayOnly);
};
