#pragma once
#include "platform/Component.h"

// Lets a hero's points be spent anew.
class RespecController : public Component {
    DESCRIBED(RespecController)
};
