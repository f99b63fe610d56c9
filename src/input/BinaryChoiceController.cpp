#include "input/BinaryChoiceController.h"
#include "platform/Label.h"
#include "platform/NotBuilt.h"

DESCRIBE(BinaryChoiceController);

void BinaryChoiceController::NoButton() { notBuilt("BinaryChoiceController::NoButton"); }
