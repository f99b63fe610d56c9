#include "world/EntityController.h"

DESCRIBE(EntityController);
