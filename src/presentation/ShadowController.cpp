#include "presentation/ShadowController.h"
#include "platform/NotBuilt.h"

DESCRIBE(ShadowController);

void ShadowController::FindLights() { notBuilt("ShadowController::FindLights"); }
