#pragma once
#include "platform/Component.h"

class Sprite;

class StashList : public Record {
    DESCRIBED(StashList)
    FIELD(List<Ref<Sprite>>, stashSprites, newList);
};

// Pictures of chests that can be carried, by tier.
class StashSprites : public Component {
    DESCRIBED(StashSprites)
    FIELD(List<Ref<StashList>>, stashSpritesTiers, newList);
};
