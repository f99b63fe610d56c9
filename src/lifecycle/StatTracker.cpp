/*
 * Describes the record of counts and names; nothing is counted here.
 */
#include "lifecycle/StatTracker.h"

DESCRIBE(StatTracker);
