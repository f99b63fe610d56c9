#include "core/GameVariables.h"
#include "platform/SpriteRenderer.h"

DESCRIBE(GameVariables);
