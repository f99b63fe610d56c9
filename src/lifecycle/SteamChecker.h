#pragma once
#include "platform/Component.h"

// Tells whether the store of a desktop system is there.
class SteamChecker : public Component {
    DESCRIBED(SteamChecker)
};
