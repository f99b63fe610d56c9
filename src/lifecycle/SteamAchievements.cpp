#include "lifecycle/SteamAchievements.h"

DESCRIBE(SteamAchievements);
