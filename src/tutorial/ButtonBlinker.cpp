#include "tutorial/ButtonBlinker.h"
#include "platform/Graphic.h"

DESCRIBE(ButtonBlinker);
