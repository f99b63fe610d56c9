#include "presentation/RotationController.h"

DESCRIBE(RotationController);
