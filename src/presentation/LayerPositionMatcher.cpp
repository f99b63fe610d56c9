#include "presentation/LayerPositionMatcher.h"
#include "platform/SpriteRenderer.h"

DESCRIBE(LayerPositionMatcher);
