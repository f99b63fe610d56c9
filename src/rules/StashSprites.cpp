#include "rules/StashSprites.h"

DESCRIBE(StashSprites);
