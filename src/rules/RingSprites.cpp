/*
 * Gives both ring classes the DESCRIBE that goes with their DESCRIBED.
 */
#include "rules/RingSprites.h"

DESCRIBE(RingList);
DESCRIBE(RingSprites);
