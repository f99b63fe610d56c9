/*
 * Supplies the DESCRIBE entry for the record of an arcane mark.
 */
#include "world/ArcaneBase.h"

DESCRIBE(ArcaneBase);
