#pragma once
#include "platform/Component.h"

// A post where heroes may train.
class KioskController : public Component {
    DESCRIBED(KioskController)
    FIELD(Ref<class KioskBase>, kioskBase);         // what is saved of it
    FIELD(bool, usingProxy);
};
