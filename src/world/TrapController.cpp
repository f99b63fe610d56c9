#include "world/TrapController.h"

DESCRIBE(TrapController);
