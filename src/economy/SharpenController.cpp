#include "economy/SharpenController.h"

DESCRIBE(SharpenController);
