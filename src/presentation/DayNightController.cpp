#include "presentation/DayNightController.h"

DESCRIBE(DayNightController);
