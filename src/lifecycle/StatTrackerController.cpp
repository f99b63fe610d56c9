#include "lifecycle/StatTrackerController.h"

DESCRIBE(StatTrackerController);
