#include "ui/MapController.h"
#include "world/WaypointChecker.h"

DESCRIBE(MapController);
