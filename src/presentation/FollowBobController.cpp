#include "presentation/FollowBobController.h"

DESCRIBE(FollowBobController);
