/*
 * Gives the record its description; its fields are declared in the header.
 */
#include "world/WandererController.h"

DESCRIBE(WandererController);
