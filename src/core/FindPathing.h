#pragma once
#include "platform/Component.h"

// Finds ways over the tiles for one walker or flier.
class FindPathing : public Component {
    DESCRIBED(FindPathing)
};
