#pragma once
#include "platform/Component.h"

// Stands for the store of a desktop system.
class SteamManager : public Component {
    DESCRIBED(SteamManager)
};
