#include "input/OnScreenKeyboard.h"

DESCRIBE(OnScreenKeyboard);
