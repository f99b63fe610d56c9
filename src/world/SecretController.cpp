#include "world/SecretController.h"

DESCRIBE(SecretController);
