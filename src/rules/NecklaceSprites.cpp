#include "rules/NecklaceSprites.h"
#include "platform/Sprite.h"

DESCRIBE(NecklaceList);
DESCRIBE(NecklaceSprites);
