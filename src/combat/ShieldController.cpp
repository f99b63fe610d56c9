#include "combat/ShieldController.h"

DESCRIBE(ShieldController);
