#include "world/TrapController.h"
#include "platform/Collider.h"
#include "platform/NotBuilt.h"

DESCRIBE(TrapController);

void TrapController::RandomizeTrap() { notBuilt("TrapController::RandomizeTrap"); }
