#include "rules/BuffController.h"

DESCRIBE(BuffController);
