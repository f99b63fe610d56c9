#include "combat/WardController.h"

DESCRIBE(WardController);
