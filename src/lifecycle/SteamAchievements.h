#pragma once
#include "platform/Component.h"

// Hands achievements to the store of a desktop system.
class SteamAchievements : public Component {
    DESCRIBED(SteamAchievements)
    void ResetAllStats();
};
