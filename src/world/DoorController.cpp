#include "world/DoorController.h"

DESCRIBE(DoorController);
