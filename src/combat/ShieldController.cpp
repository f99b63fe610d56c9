#include "combat/ShieldController.h"
#include "platform/SpriteRenderer.h"
#include "platform/NotBuilt.h"

DESCRIBE(ShieldController);

void ShieldController::SetSprites() { notBuilt("ShieldController::SetSprites"); }
