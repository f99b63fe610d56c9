#include "ui/SpriteCollections.h"

DESCRIBE(SpriteCollections);
