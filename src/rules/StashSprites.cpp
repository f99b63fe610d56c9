/*
 * Gives both stash classes the DESCRIBE that goes with their DESCRIBED.
 */
#include "rules/StashSprites.h"

DESCRIBE(StashList);
DESCRIBE(StashSprites);
