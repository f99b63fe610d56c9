#include "rules/EntityStats.h"
#include "world/EntityController.h"

DESCRIBE(EntityStats);
