#include "input/InteractionJoystick.h"

DESCRIBE(InteractionJoystick);
