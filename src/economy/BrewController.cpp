#include "economy/BrewController.h"

DESCRIBE(BrewController);
