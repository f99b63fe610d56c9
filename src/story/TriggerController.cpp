#include "story/TriggerController.h"
#include "platform/NotBuilt.h"

DESCRIBE(TriggerController);

void TriggerController::TriggerInitiate() { notBuilt("TriggerController::TriggerInitiate"); }
void TriggerController::ActivateBinaryChoice() { notBuilt("TriggerController::ActivateBinaryChoice"); }
