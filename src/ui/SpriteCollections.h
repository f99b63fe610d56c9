#pragma once
#include "platform/Component.h"

// Pictures that many panels share.
class SpriteCollections : public Component {
    DESCRIBED(SpriteCollections)
    FIELD(List<Ref<class Sprite>>, allEnemySprites, newList);       // one for each kind of monster, named after it
};
