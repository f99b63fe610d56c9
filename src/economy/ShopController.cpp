#include "economy/ShopController.h"
#include "economy/ShopBase.h"

DESCRIBE(ShopController);
