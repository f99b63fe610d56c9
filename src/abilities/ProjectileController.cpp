#include "abilities/ProjectileController.h"
#include "platform/SpriteRenderer.h"

DESCRIBE(ProjectileController);
