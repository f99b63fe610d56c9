#pragma once
#include "platform/Component.h"

// Pictures that many panels share.
class SpriteCollections : public Component {
    DESCRIBED(SpriteCollections)
    FIELD(List<Ref<class Sprite>>, allEnemySprites, newList);       // one for each kind of monster, named after it; left empty, that of each template

    const List<Ref<Sprite>>& Monsters();
    Ref<Sprite> OfMonster(const std::string& name);                 // "cave_rat_1-1" is shown by "cave_rat_1_atlas_1_0"
};
