#pragma once
#include "platform/Component.h"

// Gives items another material.
class ForgeController : public Component {
    DESCRIBED(ForgeController)
    FIELD(bool, applyingFromForge);             // it is changing an item's material right now
    FIELD(std::string, onlyApplyChangesTo);     // to this one
};
