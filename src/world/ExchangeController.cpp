#include "world/ExchangeController.h"
#include "platform/NotBuilt.h"
#include "world/EntityController.h"

DESCRIBE(ExchangeController);

void ExchangeController::SetButtonStates(Handle<EntityController>, const std::string&, bool, bool, bool) { notBuilt("ExchangeController::SetButtonStates"); }
