#include "presentation/TimeController.h"

DESCRIBE(TimeController);
