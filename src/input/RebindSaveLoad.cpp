/*
 * Registers a component that adds no fields or methods of its own.
 */
#include "input/RebindSaveLoad.h"

DESCRIBE(RebindSaveLoad);
