/*
 * Gives AbilityBase its DESCRIBE entry; the class itself only holds data.
 */
#include "core/AbilityBase.h"

DESCRIBE(AbilityBase);
