#include "world/DisarmController.h"
#include "platform/NotBuilt.h"

DESCRIBE(DisarmController, CloseDisarmController);

void DisarmController::CloseDisarmController() { notBuilt("DisarmController::CloseDisarmController"); }
