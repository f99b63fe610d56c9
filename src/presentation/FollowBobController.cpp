#include "presentation/FollowBobController.h"
#include "platform/SpriteRenderer.h"

DESCRIBE(FollowBobController);
