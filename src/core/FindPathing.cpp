#include "core/FindPathing.h"

DESCRIBE(FindPathing);
