#include "lifecycle/AchievementController.h"

DESCRIBE(AchievementController);
