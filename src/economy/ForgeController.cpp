#include "economy/ForgeController.h"

DESCRIBE(ForgeController);
