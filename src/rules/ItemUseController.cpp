#include "rules/ItemUseController.h"

DESCRIBE(ItemUseController);
