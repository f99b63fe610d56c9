#include "input/ButtonLocationManager.h"

DESCRIBE(ButtonLocationManager);
