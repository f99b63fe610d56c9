/*
 * Measures the leader's way and keeps the points that the others follow. In each frame CountTheWay
 * has to run before LeaveTrail: the first adds to distanceChecker, the second sets it back when it
 * drops a point. CompressTrail draws the points together on arrival.
 */
#include "exploration/PlayerController.h"
#include "core/FindPathing.h"
#include "core/Services.h"
#include "core/VariableBase.h"
#include "exploration/PartyController.h"
#include "lifecycle/AchievementBase.h"
#include "lifecycle/StatTracker.h"

void PlayerController::CountTheWay() {
    const float step = Distance(Vec2(object.Position()), Vec2(lastPos));
    lastPos = object.Position();
    distanceChecker += double(step);
    // After a jump neither tiredness nor achievements grow, but lastPos is already set, so the
    // jump is measured once.
    if (distanceChecker >= 2) return;               // nobody walks that far in one frame
    VariableBase& progress = Progress();
    progress.tiredness += step / 500;
    const float walked = progress.statTracker->tilesTraversed += step;
    // The first three achievements count the way, so their places in the list matter.
    for (int i = 0; i < std::min(3, progress.allAchievements.Count()); ++i) {
        AchievementBase& achievement = *progress.allAchievements[i];
        if (achievement.completed) continue;
        achievement.tallyRecieved = std::max(achievement.tallyRecieved, walked);
        achievement.CheckTally();
    }
}

// After a battle the trail is dense: the others stand close together then.
void PlayerController::LeaveTrail() {
    const double spacing = closeRanks > 0.25f ? std::min(0.01, double(distanceThreshold)) : double(distanceThreshold);
    if (distanceChecker <= 0 || distanceChecker < spacing) return;
    distanceChecker = 0;
    followList.Insert(0, object.Position());
    if (dropFollowSpots) findPaths->testPrefab->Copy(object.Position())->SetActive(true);
    while (followList.Count() > 25) followList.RemoveAt(followList.Count() - 1);
}

void PlayerController::CompressTrail() {
    const List<Handle<Object>>& members = Party().partyMembers;
    if (!currentlyMoving || followList.Count() < 5 || members.Count() < 2 || Distance(Vec2(members[1]->Position()), Vec2(object.Position())) <= 0.25f) return;
    constexpr float closest = 0.2f;                 // or after some short ways all would stand on one spot
    for (int i = 1; i < followList.Count(); ++i) {
        const float room = Distance(followList[i], followList[i - 1]) - closest;
        // Older points may move further, yet stay 0.2 from their neighbour: a straight trail at 0,
        // 0.25 and 0.5 becomes 0, 0.2 and 0.4.
        if (room > 0) followList[i] = MoveTowards(followList[i], followList[i - 1], std::min(room, float(i) * 0.05f));
    }
}
