#include "rules/RingSprites.h"
#include "platform/Sprite.h"

DESCRIBE(RingList);
DESCRIBE(RingSprites);
