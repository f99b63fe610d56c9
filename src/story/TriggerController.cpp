#include "story/TriggerController.h"
#include "platform/Collider.h"
#include "platform/NotBuilt.h"
#include "world/TrapController.h"

DESCRIBE(TriggerController);

void TriggerController::TriggerInitiate() { notBuilt("TriggerController::TriggerInitiate"); }
void TriggerController::ActivateBinaryChoice() { notBuilt("TriggerController::ActivateBinaryChoice"); }
void TriggerController::DisableTrigger() { notBuilt("TriggerController::DisableTrigger"); }
void TriggerController::LeftTrigger() { notBuilt("TriggerController::LeftTrigger"); }
