#include "presentation/FollowBobController.h"
#include "platform/SpriteRenderer.h"
#include "world/EntityController.h"

DESCRIBE(FollowBobController);
