#pragma once
#include "combat/CombatRounds.h"

// What can be hit from where.
class CombatReach : public CombatRounds {
    DESCRIBED(CombatReach, CombatRounds)
    bool IsMyTargetInRange(Vec3 testFromPos, Handle<Object> thisTarget);        // of the present action
    // Combatants never hide each other, walls do. The mask is that of whose turn it is.
    bool DoIHaveLineOfSight(Handle<Object> looker, Vec3 lookerPos, Handle<Object> target, Vec3 targetPos, bool ignoreThis);
};
