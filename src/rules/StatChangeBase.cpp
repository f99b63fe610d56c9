#include "rules/StatChangeBase.h"
#include "rules/ItemAttributeModifier.h"

DESCRIBE(StatChangeBase);
