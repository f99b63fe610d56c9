#include "lifecycle/AchievementController.h"
#include "platform/NotBuilt.h"

DESCRIBE(AchievementController);

void AchievementController::TestAchivement(const std::string&) { notBuilt("AchievementController::TestAchivement"); }
