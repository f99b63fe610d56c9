#pragma once
#include "platform/Component.h"

// Wards and auras on the battlefield.
class WardMasterController : public Component {
    DESCRIBED(WardMasterController)
};
