/*
 * Keeps ring pictures in two steps: a list of tiers, each with its own sprites.
 */
#pragma once
#include "platform/Component.h"

class Sprite;

class RingList : public Record {
    DESCRIBED(RingList)
    FIELD(List<Ref<Sprite>>, ringSprites, newList);
};

// Pictures of rings, by tier.
class RingSprites : public Component {
    DESCRIBED(RingSprites)
    FIELD(List<Ref<RingList>>, ringSpritesTiers, newList);
};
