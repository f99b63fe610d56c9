#pragma once
#include "platform/Describe.h"

// Something hidden in a scene.
class SecretBase : public Record {
    DESCRIBED(SecretBase)
    FIELD(std::string, secretName);     // "object/scene"
    FIELD(std::string, secretType);
    FIELD(bool, attempted);             // overlooked; there is a wait before the next try
    FIELD(bool, hidden);
    FIELD(bool, found);
    FIELD(bool, destroyed);             // its trap is disarmed or its wall broken
    FIELD(bool, disabled);
    FIELD(bool, pickAxeDestructible);
    FIELD(bool, requiresPickAxe);
    FIELD(bool, imageSetToggle);            // saved, and read by nobody
};
