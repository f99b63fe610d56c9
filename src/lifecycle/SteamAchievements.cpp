/*
 * Describes a component whose one method writes a log line and resets nothing.
 */
#include "lifecycle/SteamAchievements.h"
#include "platform/Log.h"

DESCRIBE(SteamAchievements);

void SteamAchievements::ResetAllStats() { Log::Line("RESETTING ALLLLL!"); }
