#include "input/DropDownDetector.h"

DESCRIBE(DropDownDetector);
