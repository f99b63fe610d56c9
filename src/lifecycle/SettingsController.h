#pragma once
#include "platform/Component.h"

// The player's settings as they are now.
class SettingsController : public Component {
    DESCRIBED(SettingsController)
};
