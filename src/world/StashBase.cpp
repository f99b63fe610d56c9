/*
 * Holds only the description of a record of plain data.
 */
#include "world/StashBase.h"
#include "rules/ItemBase.h"

DESCRIBE(StashBase);
