#include "ui/SpriteCollections.h"
#include "platform/Sprite.h"

DESCRIBE(SpriteCollections);
