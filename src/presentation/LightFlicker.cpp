#include "presentation/LightFlicker.h"

DESCRIBE(LightFlicker);
