#include "world/KioskController.h"
#include "world/KioskBase.h"

DESCRIBE(KioskController);
