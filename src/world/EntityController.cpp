#include "world/EntityController.h"
#include "platform/NotBuilt.h"

DESCRIBE(EntityController);

void EntityController::ClearDeadCampRoles() { notBuilt("EntityController::ClearDeadCampRoles"); }
