#include "world/WaypointChecker.h"
#include "presentation/FadeToNothing.h"

DESCRIBE(WaypointChecker);
