#pragma once
#include "platform/Component.h"

// Gives items another material.
class ForgeController : public Component {
    DESCRIBED(ForgeController)
};
