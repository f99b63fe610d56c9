#include "world/SecretController.h"
#include "world/SecretBase.h"

DESCRIBE(SecretController);

SecretController::SecretController() : secretBase(New<SecretBase>()) {}
