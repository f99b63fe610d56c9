#include "lifecycle/SettingsController.h"
#include "platform/Widgets.h"

DESCRIBE(SettingsController);
