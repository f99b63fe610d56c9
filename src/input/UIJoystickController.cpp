#include "input/UIJoystickController.h"

DESCRIBE(UIJoystickController);
