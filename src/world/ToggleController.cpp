#include "world/ToggleController.h"

DESCRIBE(ToggleController);
