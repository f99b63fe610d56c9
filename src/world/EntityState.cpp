/*
 * Pairs the DESCRIBED line in EntityState's header with its DESCRIBE.
 */
#include "world/EntityState.h"

DESCRIBE(EntityState);
