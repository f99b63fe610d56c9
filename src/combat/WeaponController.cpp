#include "combat/WeaponController.h"

DESCRIBE(WeaponController);
