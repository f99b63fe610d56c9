#include "world/TrapController.h"
#include "platform/Collider.h"

DESCRIBE(TrapController);
