#include "world/ContainerDataHandler.h"
#include "lifecycle/Database.h"

DESCRIBE(ContainerDataHandler);
