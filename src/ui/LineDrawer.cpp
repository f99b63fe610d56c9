/*
 * Describes LineDrawer, a component without fields or methods of its own.
 */
#include "ui/LineDrawer.h"

DESCRIBE(LineDrawer);
