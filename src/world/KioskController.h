#pragma once
#include "platform/Component.h"

// A post where heroes may train.
class KioskController : public Component {
    DESCRIBED(KioskController)
};
