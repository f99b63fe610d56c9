#include "input/RadialLoadController.h"

DESCRIBE(RadialLoadController);
