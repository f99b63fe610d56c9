#pragma once
#include "platform/Component.h"

// Something that works on a character or weapon for a time.
class StatChange : public Component {
    DESCRIBED(StatChange)
};
