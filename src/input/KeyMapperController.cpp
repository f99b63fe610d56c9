#include "input/KeyMapperController.h"

DESCRIBE(KeyMapperController);
