#include "presentation/TimeController.h"
#include "platform/NotBuilt.h"

DESCRIBE(TimeController);

void TimeController::StopAdvance() { notBuilt("TimeController::StopAdvance"); }
