/*
 * Describes the door's saved record, which is fields without methods.
 */
#include "world/DoorBase.h"

DESCRIBE(DoorBase);
