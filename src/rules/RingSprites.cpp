#include "rules/RingSprites.h"

DESCRIBE(RingSprites);
