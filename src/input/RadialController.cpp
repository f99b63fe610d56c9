#include "input/RadialController.h"

DESCRIBE(RadialController);
