#include "world/SpawnController.h"
#include "platform/NotBuilt.h"

DESCRIBE(SpawnController);

void SpawnController::Setup() { notBuilt("SpawnController::Setup"); }
