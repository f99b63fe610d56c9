#pragma once
#include "platform/Component.h"

// Draws a line between two points of the interface.
class LineDrawer : public Component {
    DESCRIBED(LineDrawer)
};
