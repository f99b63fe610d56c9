#include "combat/WardController.h"
#include "platform/NotBuilt.h"
#include "rules/ItemBase.h"

DESCRIBE(WardController);

void WardController::CycleDown() { notBuilt("WardController::CycleDown"); }
