#include "economy/RespecController.h"

DESCRIBE(RespecController);
