/*
 * Gives both necklace classes the DESCRIBE that goes with their DESCRIBED.
 */
#include "rules/NecklaceSprites.h"

DESCRIBE(NecklaceList);
DESCRIBE(NecklaceSprites);
