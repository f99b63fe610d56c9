#include "economy/ShopController.h"

DESCRIBE(ShopController);
