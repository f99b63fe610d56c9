#include "rules/NecklaceSprites.h"

DESCRIBE(NecklaceSprites);
