#pragma once
#include "platform/Component.h"

// Fills a ring while a button is held.
class RadialLoadController : public Component {
    DESCRIBED(RadialLoadController)
};
