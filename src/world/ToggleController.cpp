#include "world/ToggleController.h"
#include "platform/NotBuilt.h"
#include "world/ToggleBase.h"

DESCRIBE(ToggleController);

ToggleController::ToggleController() : toggleBase(New<ToggleBase>()) {}

void ToggleController::SawThis() { notBuilt("ToggleController::SawThis"); }
