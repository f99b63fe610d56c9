#include "presentation/TreeShadow.h"
#include "platform/SpriteRenderer.h"

DESCRIBE(TreeShadow);
