#include "world/ContainerDataHandler.h"

DESCRIBE(ContainerDataHandler);
