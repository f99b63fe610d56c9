#include "rules/ItemAttributeModifier.h"

DESCRIBE(ItemAttributeModifier);
