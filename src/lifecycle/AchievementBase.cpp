#include "lifecycle/AchievementBase.h"
#include "platform/NotBuilt.h"

DESCRIBE(AchievementBase);

void AchievementBase::CheckTally() { notBuilt("AchievementBase::CheckTally"); }
void AchievementBase::CompleteAchievement() { notBuilt("AchievementBase::CompleteAchievement"); }
