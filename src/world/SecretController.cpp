#include "world/SecretController.h"
#include "platform/NotBuilt.h"
#include "story/TriggerController.h"
#include "world/SecretBase.h"

DESCRIBE(SecretController);

SecretController::SecretController() : thisSecret(New<SecretBase>()) {}

void SecretController::SecretFound() { notBuilt("SecretController::SecretFound"); }
