#include "world/KioskController.h"

DESCRIBE(KioskController);
