#include "lifecycle/AchievementBase.h"

DESCRIBE(AchievementBase);
