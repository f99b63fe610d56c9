#include "core/GameVariables.h"

DESCRIBE(GameVariables);
