#pragma once
#include "platform/Component.h"

// Asks for a yes before something is done.
class ConfirmationController : public Component {
    DESCRIBED(ConfirmationController)
};
