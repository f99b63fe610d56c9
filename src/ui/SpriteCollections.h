#pragma once
#include "platform/Component.h"

// Pictures that many panels share.
class SpriteCollections : public Component {
    DESCRIBED(SpriteCollections)
};
