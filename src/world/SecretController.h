#pragma once
#include "platform/Component.h"

// Something hidden that can be found.
class SecretController : public Component {
    DESCRIBED(SecretController)
    FIELD(Ref<class SecretBase>, secretBase);       // what is saved of it

    SecretController();
};
