#include "presentation/ToggleLight.h"

DESCRIBE(ToggleLight);
