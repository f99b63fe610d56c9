#include "rules/StashSprites.h"
#include "platform/Sprite.h"

DESCRIBE(StashList);
DESCRIBE(StashSprites);
