#include "economy/EnchantController.h"

DESCRIBE(EnchantController);
