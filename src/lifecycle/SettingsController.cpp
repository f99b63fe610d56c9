#include "lifecycle/SettingsController.h"

DESCRIBE(SettingsController);
