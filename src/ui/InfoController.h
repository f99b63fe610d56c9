#pragma once
#include "platform/Component.h"

// Info pages that the player can leaf through again.
class InfoController : public Component {
    DESCRIBED(InfoController)
};
