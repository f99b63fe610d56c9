#include "world/SpawnEntites.h"

DESCRIBE(SpawnEntites);
