/*
 * Gives the plain record of spoken banter its description.
 */
#include "story/ChatterBase.h"

DESCRIBE(ChatterBase);
