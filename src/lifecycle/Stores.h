#pragma once
#include "platform/Component.h"

// Stores and clouds. The game is sold in none of them: nothing is done here.

class SteamManager : public Component { DESCRIBED(SteamManager) };              // the store of a desktop system
class SteamChecker : public Component { DESCRIBED(SteamChecker) };              // whether it is there
class SocialController : public Component { DESCRIBED(SocialController) };      // achievements on a phone
class iCloudSaveManager : public Component { DESCRIBED(iCloudSaveManager) };    // saved games in a phone's cloud

// Achievements in the store.
class SteamAchievements : public Component {
    DESCRIBED(SteamAchievements)
    void ResetAllStats();
};
