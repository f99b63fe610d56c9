#include "ui/MapController.h"
#include "platform/NotBuilt.h"
#include "world/WaypointChecker.h"

DESCRIBE(MapController);

void MapController::CancelMaker() { notBuilt("MapController::CancelMaker"); }
