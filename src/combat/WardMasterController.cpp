#include "combat/WardMasterController.h"
#include "combat/WardController.h"
#include "platform/Tilemap.h"

DESCRIBE(WardMasterController);
