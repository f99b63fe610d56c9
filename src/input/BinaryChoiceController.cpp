#include "input/BinaryChoiceController.h"

DESCRIBE(BinaryChoiceController);
