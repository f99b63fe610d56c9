/*
 * Registers the saved record of a training post; it has no other code.
 */
#include "world/KioskBase.h"

DESCRIBE(KioskBase);
