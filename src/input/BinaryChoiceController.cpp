#include "input/BinaryChoiceController.h"
#include "platform/Label.h"

DESCRIBE(BinaryChoiceController);
