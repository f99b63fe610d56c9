#pragma once
#include "platform/Component.h"

// The lines of the message log.
class MessageQueuer : public Component {
    DESCRIBED(MessageQueuer)
};
