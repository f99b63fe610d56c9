#include "world/StashController.h"

DESCRIBE(StashController);
