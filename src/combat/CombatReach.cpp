/*
 * Tests whether a target is near enough and in clear view, judged by the action and fighter now
 * current in the shared battle state.
 */
#include "combat/CombatCycler.h"
#include "combat/CombatCalculator.h"
#include "platform/Collider.h"
#include "rules/EntityStats.h"
#include "world/EntityController.h"

bool CombatCycler::IsMyTargetInRange(Vec3 testFromPos, Handle<Object> thisTarget) {
    // With tempMaxRange 1 and no modRange the limit is 1.89: a diagonal neighbour at 1.41 is in
    // reach, one at 2 is not.
    maxRange = tempMaxRange + 0.89f + (castingSpell ? 0 : currentEntityStats->modRange);
    minRange = tempMinRange;
    lastDistanceChecked = Distance(Vec2(testFromPos), Vec2(thisTarget->Position()));
    return isTargetInRange = lastDistanceChecked == 0 || (lastDistanceChecked < maxRange && lastDistanceChecked >= minRange);
}

bool CombatCycler::DoIHaveLineOfSight(Handle<Object>, Vec3 lookerPos, Handle<Object> target, Vec3 targetPos, bool ignoreThis) {
    // Leaves the doIHaveLineOfSight field as it was.
    if (!doINeedLineOfSight) return true;
    combatCalculator->DisableAllEntityBuffers(false);
    Show(target->Get<EntityStats>()->myBuffer, false);
    return doIHaveLineOfSight = ignoreThis || !Physics::IsBlocked(HalfEven(Vec2(lookerPos)), HalfEven(Vec2(targetPos)), currentEC->attackMask);
}
