#include "combat/WardMasterController.h"

DESCRIBE(WardMasterController);
