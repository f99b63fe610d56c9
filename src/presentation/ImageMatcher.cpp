#include "presentation/ImageMatcher.h"
#include "platform/SpriteRenderer.h"
#include "world/EntityController.h"

DESCRIBE(ImageMatcher);
