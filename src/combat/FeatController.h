#pragma once
#include "platform/Component.h"

// Runs the traits of an entity at their moments.
class FeatController : public Component {
    DESCRIBED(FeatController)
};
