#include "tutorial/ButtonBlinker.h"

DESCRIBE(ButtonBlinker);
