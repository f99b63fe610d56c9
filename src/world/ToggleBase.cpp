/*
 * Supplies the DESCRIBE entry of ToggleBase, a record of plain fields.
 */
#include "world/ToggleBase.h"

DESCRIBE(ToggleBase);
