/*
 * Supplies the DESCRIBE entry; Created is defined in the header.
 */
#include "world/TownsfolkPaths.h"

DESCRIBE(TownsfolkPaths);
