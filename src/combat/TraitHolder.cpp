/*
 * Registers the component whose three trait lists start out new.
 */
#include "combat/TraitHolder.h"
#include "core/TraitBase.h"

DESCRIBE(TraitHolder);
