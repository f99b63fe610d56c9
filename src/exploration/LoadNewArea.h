#pragma once
#include "platform/Component.h"

// Leads from one scene to another, and into battle and back.
class LoadNewArea : public Component {
    DESCRIBED(LoadNewArea)
};
