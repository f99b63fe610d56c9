/*
 * Registers the shop component, with the types its fields refer to defined.
 */
#include "economy/ShopController.h"
#include "economy/ShopBase.h"
#include "rules/EntityStats.h"

DESCRIBE(ShopController);
