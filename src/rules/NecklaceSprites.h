/*
 * Keeps necklace pictures in two steps: a list of tiers, each with its own list of sprites.
 */
#pragma once
#include "platform/Component.h"

class Sprite;

class NecklaceList : public Record {
    DESCRIBED(NecklaceList)
    FIELD(List<Ref<Sprite>>, necklaceSprites, newList);
};

// Pictures of necklaces, by tier.
class NecklaceSprites : public Component {
    DESCRIBED(NecklaceSprites)
    FIELD(List<Ref<NecklaceList>>, necklaceSpritesTiers, newList);
};
