#pragma once
#include "platform/Component.h"

// Moves over the map, near and far.
class MapController : public Component {
    DESCRIBED(MapController)
};
