#include "economy/ShopBase.h"
#include "rules/ItemBase.h"

DESCRIBE(ShopBase);
