#include "combat/FeatController.h"

DESCRIBE(FeatController);
