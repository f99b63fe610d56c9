#include "input/FixedJoystick.h"

DESCRIBE(FixedJoystick);
