/*
 * Lets an achievement be reached once; the flag is set before the banner is asked for, so repeated
 * calls do nothing.
 */
#include "lifecycle/AchievementBase.h"
#include "core/Tracker.h"
#include "lifecycle/AchievementController.h"

DESCRIBE(AchievementBase);

void AchievementBase::CheckTally() { if (tallyNeeded > 0 && tallyRecieved >= tallyNeeded) CompleteAchievement(); }

void AchievementBase::CompleteAchievement() {
    if (completed) return;
    completed = true;
    Tracker::ST->achievementController->PopAchievement(*this);
}
