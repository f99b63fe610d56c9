#include "rules/ItemBase.h"
#include "rules/ItemAttributeModifier.h"
#include "rules/StatChangeBase.h"

DESCRIBE(ItemBase);
