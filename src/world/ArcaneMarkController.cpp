/*
 * Supplies the DESCRIBE entry for a component without behaviour of its own.
 */
#include "world/ArcaneMarkController.h"

DESCRIBE(ArcaneMarkController);
