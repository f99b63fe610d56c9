#include "economy/ShopController.h"
#include "economy/ShopBase.h"
#include "platform/NotBuilt.h"

DESCRIBE(ShopController);

void ShopController::CheckToRemoveOldItems() { notBuilt("ShopController::CheckToRemoveOldItems"); }
void ShopController::GenerateMissing(bool) { notBuilt("ShopController::GenerateMissing"); }
