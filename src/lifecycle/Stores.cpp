/*
 * Describes five components for stores and clouds; their one method just writes a log line.
 */
#include "lifecycle/Stores.h"
#include "platform/Log.h"

DESCRIBE(SteamManager);
DESCRIBE(SteamChecker);
DESCRIBE(SocialController);
DESCRIBE(iCloudSaveManager);
DESCRIBE(SteamAchievements);

void SteamAchievements::ResetAllStats() { Log::Line("RESETTING ALLLLL!"); }
