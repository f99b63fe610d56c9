#include "world/FleeController.h"

DESCRIBE(FleeController);
